import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { defaultZavSpeechVoice } from "@/preferences/speech-voices";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { defaultZavCallVoice, type ZavVoicePreferences, zavVoicePreferencesSchema } from "../records/voice";

const settingKey = (userId: string) => `brimvex.zav.voice.${userId}`;

const defaults: ZavVoicePreferences = { speech: defaultZavSpeechVoice, call: defaultZavCallVoice };

async function store(userId: string, preferences: ZavVoicePreferences) {
  const checked = zavVoicePreferencesSchema.parse(preferences);
  await writeSetting(settingKey(userId), JSON.stringify(checked));
  return checked;
}

const preferencesQuery = (userId = "") =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("voice-preferences", userId),
    queryFn: async ({ client, queryKey, signal }) => {
      const stored = await readSetting(settingKey(userId));
      if (stored === null) return defaults;
      try {
        return zavVoicePreferencesSchema.parse(JSON.parse(stored));
      } catch (unreadable) {
        // Another try would read the same text: it begins anew, unless the learner has chosen voices meanwhile.
        const isRetry = Boolean(client.getQueryState(queryKey)?.errorUpdateCount);
        if (!isRetry || signal.aborted) throw unreadable;
        return store(userId, defaults);
      }
    },
    enabled: userId !== "",
    // Only `save` changes it.
    staleTime: "static",
    retry: false,
  });

/** The voices that the learner has chosen on this device. */
export function useZavVoicePreferences(userId?: string) {
  const cache = useQueryClient();
  const { queryKey } = preferencesQuery(userId);
  const query = useQuery(preferencesQuery(userId));
  const save = useSingleMutation({
    scope: { id: settingKey(userId ?? "") },
    mutationFn: async (preferences: ZavVoicePreferences) => {
      if (!userId) throw new Error("Sign in to save voice preferences");
      // A read that began earlier would bring the old choice back.
      await cache.cancelQueries({ queryKey, exact: true });
      return store(userId, preferences);
    },
    onSuccess: (saved) => cache.setQueryData(queryKey, saved),
  });
  return { query, save };
}
