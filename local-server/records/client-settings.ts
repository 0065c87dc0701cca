import {
  defaultSyncedClientSettings,
  type SyncedClientSettings,
} from "../../src/preferences/client-settings-record";
import type { PerUser } from "./per-user";

/** The revision grows by one with every patch. */
export type ClientSettings = { settings: SyncedClientSettings; revision: number };

export const newClientSettings = (): ClientSettings => ({
  settings: structuredClone(defaultSyncedClientSettings),
  revision: 1,
});

export const seedClientSettings = (): PerUser<ClientSettings> => ({});
