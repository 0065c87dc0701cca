import { storedValue, unknownValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { sessionKeyPrefix } from "@/server/session/session-keys";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { syncedSettingsSchema } from "./client-settings-api";
import type { SyncedClientSettings } from "./client-settings-record";

const keptSettings = (ownerId: string) =>
  storedValue({
    key: `${sessionKeyPrefix}client-settings.v1:${ownerId}`,
    name: "client settings",
    parse: (text) => syncedSettingsSchema.parse(JSON.parse(text)),
  });

/** The settings as this device knew them last. They hold while the account's own cannot be read, as on a plane. */
export function useKeptClientSettings() {
  const ownerId = useContentOwnerId();
  const stored = ownerId === undefined ? undefined : keptSettings(ownerId);
  const { value: kept } = useStore(stored ?? unknownValue);
  return { kept, keep: (settings: SyncedClientSettings) => stored?.set(settings) };
}
