import { mutationOptions, type QueryClient, queryOptions } from "@tanstack/react-query";
import { holdsChange } from "@/model/changed-fields";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { answeredOrDone } from "@/server/transport/outcomes";
import type { ClientSettingsApi, MobileClientSettingsResponse } from "./client-settings-api";
import type { SyncedClientSettingsPatch } from "./client-settings-record";

/** Every save of the record runs under this key, so that any screen can ask whether one is on its way. */
export const mobileZavSettingsMutationKey = [...mobileQueryKeys.clientSettings, "patch"];

export type ClientSettingsChange = { userId: string; patch: SyncedClientSettingsPatch };

function afterSave(cached: MobileClientSettingsResponse, reply: MobileClientSettingsResponse) {
  // A load may have brought a newer record while the save was on its way.
  if (cached.revision > reply.revision) return cached;
  // The reply to a save speaks only of the settings that it was asked for; the server can do what it could before.
  const supportsTranslationFollowsUi =
    cached.supportsTranslationFollowsUi || reply.supportsTranslationFollowsUi;
  return { ...reply, supportsTranslationFollowsUi };
}

export function createClientSettingsQueries(api: ClientSettingsApi) {
  const clientSettingsQuery = (userId: string | undefined) =>
    queryOptions({
      queryKey: [...mobileQueryKeys.clientSettings, userId],
      queryFn: api.read,
      enabled: userId !== undefined,
      ...readAnew,
    });

  const clientSettingsSave = (cache: QueryClient) =>
    mutationOptions({
      mutationKey: mobileZavSettingsMutationKey,
      mutationFn({ userId, patch }: ClientSettingsChange) {
        const known = cache.getQueryData(clientSettingsQuery(userId).queryKey);
        const follows = patch.translationFollowsUi ?? known?.settings.translationFollowsUi;
        return answeredOrDone(
          api.patch(patch, follows !== undefined, known?.supportsDictionaryTagVisibility),
          api.read,
          ({ settings }) => holdsChange(settings, patch),
        );
      },
      onSuccess(reply, { userId }) {
        // Without a record the account has signed out meanwhile, and nothing of it may stay.
        cache.setQueryData(
          clientSettingsQuery(userId).queryKey,
          (cached) => cached && afterSave(cached, reply),
        );
      },
      onSettled(_reply, _error, { userId }) {
        // Whatever happened, the screen ends with the server's record. The save does not wait for it.
        void cache.invalidateQueries({ queryKey: clientSettingsQuery(userId).queryKey });
      },
      // A save that waits for the network would hold up every later one.
      networkMode: "always",
    });

  return { clientSettingsQuery, clientSettingsSave };
}
