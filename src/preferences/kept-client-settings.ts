import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { sessionKeyPrefix } from "@/server/session/session-keys";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { syncedSettingsSchema } from "./client-settings-api";
import type { SyncedClientSettings } from "./client-settings-record";

const settingKey = (ownerId: string) => `${sessionKeyPrefix}client-settings.v1:${ownerId}`;

const keptSettingsQuery = (ownerId: string | undefined) =>
  queryOptions({
    queryKey: ["kept-client-settings", ownerId],
    queryFn: async () => {
      const stored = ownerId && (await readSetting(settingKey(ownerId)));
      return stored ? syncedSettingsSchema.parse(JSON.parse(stored)) : null;
    },
    enabled: ownerId !== undefined,
    // Only `keep` changes it.
    staleTime: "static",
    retry: false,
  });

/** The settings as this device knew them last. They hold while the account's own cannot be read, as on a plane. */
export function useKeptClientSettings() {
  const cache = useQueryClient();
  const ownerId = useContentOwnerId();
  const { data } = useQuery(keptSettingsQuery(ownerId));
  return {
    kept: data ?? undefined,
    keep(settings: SyncedClientSettings) {
      if (!ownerId) return;
      cache.setQueryData(keptSettingsQuery(ownerId).queryKey, settings);
      // Without it the next flight begins with older ones.
      writeSetting(settingKey(ownerId), JSON.stringify(settings)).catch(() => {});
    },
  };
}
