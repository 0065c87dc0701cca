import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useEffectEvent, useSyncExternalStore } from "react";
import { learningLanguageSchema } from "@/model/learning-languages";
import { subscribeAppActive } from "@/platform/app-state";
import { getAuthStatus, subscribeAuthStatus } from "@/server/session/auth-status";
import { useUserId } from "@/server/session/use-user-id";
import { useInFlight } from "@/ui/use-in-flight";
import { targetLanguages } from "./client-settings-choices";
import { defaultSyncedClientSettings, type SyncedClientSettingsPatch } from "./client-settings-record";
import { useKeptClientSettings } from "./kept-client-settings";
import { type LearningPreferences, LearningPreferencesContext } from "./learning-preferences-context";
import { clientSettingsQuery, clientSettingsSave } from "./queries";

/** The settings that are changed from here. */
type PreferencesPatch = Pick<
  SyncedClientSettingsPatch,
  "nativeSubtitleLanguage" | "targetLanguage" | "translationFollowsUi" | "dictionaryTagVisibility"
>;

function useSignedInUserId() {
  const status = useSyncExternalStore(subscribeAuthStatus, getAuthStatus);
  const userId = useUserId();
  return status === "authenticated" ? userId : undefined;
}

/** Saves one change at a time; the state of another account's save is never shown. */
function useSave(userId: string | undefined) {
  const cache = useQueryClient();
  const running = useInFlight();
  const { onSettled, ...options } = clientSettingsSave(cache);
  // biome-ignore lint/plugin: a save of the account before must not hold up this one's
  const { mutate, reset, variables, isPending, isError } = useMutation({
    ...options,
    // A load that began earlier would bring the old record back after the save.
    onMutate: (change) => cache.cancelQueries({ queryKey: clientSettingsQuery(change.userId).queryKey }),
    onSettled(reply, error, change, ...rest) {
      running.end(change.userId);
      onSettled?.(reply, error, change, ...rest);
    },
  });
  // A failure is not held against the learner at the next sign-in.
  useEffect(() => {
    if (!userId) reset();
  }, [userId, reset]);
  const own = userId !== undefined && variables?.userId === userId;

  function save(patch: PreferencesPatch) {
    if (!userId || !cache.getQueryData(clientSettingsQuery(userId).queryKey)) return;
    if (running.begin(userId)) mutate({ userId, patch });
  }
  return {
    save,
    pending: own && isPending ? (variables.patch as PreferencesPatch) : undefined,
    failed: own && isError,
  };
}

/** Shares the learner's languages and dictionary tags with every screen, the start-up gate included. */
export function LearningPreferencesProvider({ children }: { children: ReactNode }) {
  const userId = useSignedInUserId();
  const cache = useQueryClient();
  const { data: reply, isError, refetch } = useQuery(clientSettingsQuery(userId));
  const { save, pending, failed } = useSave(userId);
  const { kept, keep } = useKeptClientSettings();
  const keepForLater = useEffectEvent(keep);
  useEffect(() => {
    if (reply) keepForLater(reply.settings);
  }, [reply]);

  useEffect(() => {
    if (!userId) return;
    return subscribeAppActive((active) => {
      if (active) void cache.invalidateQueries({ queryKey: clientSettingsQuery(userId).queryKey });
    });
  }, [cache, userId]);

  const saved = reply?.settings ?? kept ?? defaultSyncedClientSettings;
  // A choice is shown at once, and taken back when it could not be saved.
  const settings = { ...saved, ...pending };
  const value: LearningPreferences = {
    nativeSubtitleLanguage: settings.nativeSubtitleLanguage,
    targetLanguage: settings.targetLanguage,
    translationFollowsUi: settings.translationFollowsUi === true,
    supportsTranslationFollowing:
      saved.translationFollowsUi !== undefined || reply?.supportsTranslationFollowsUi === true,
    dictionaryTagVisibility: pending?.dictionaryTagVisibility
      ? { ...saved.dictionaryTagVisibility, ...pending.dictionaryTagVisibility }
      : saved.dictionaryTagVisibility,
    supportsDictionaryTagVisibility: reply?.supportsDictionaryTagVisibility === true,
    setNativeSubtitleLanguage(language) {
      const { data } = learningLanguageSchema.safeParse(language);
      if (!data) throw new Error("Unsupported subtitle language");
      // Choosing a language by hand ends following.
      save({
        nativeSubtitleLanguage: data,
        ...(saved.translationFollowsUi && { translationFollowsUi: false }),
      });
    },
    setTargetLanguage(language) {
      const targetLanguage = targetLanguages.find((known) => known === language);
      if (!targetLanguage) throw new Error("Unsupported target language");
      save({ targetLanguage });
    },
    setTranslationFollowsUi: (on) => save({ translationFollowsUi: on }),
    setDictionaryTagVisibility: (tag, visible) => save({ dictionaryTagVisibility: { [tag]: visible } }),
    isLoading: !reply,
    isSaving: pending !== undefined,
    loadError: isError,
    saveError: failed,
    refresh: () => void refetch(),
  };
  return <LearningPreferencesContext value={value}>{children}</LearningPreferencesContext>;
}
