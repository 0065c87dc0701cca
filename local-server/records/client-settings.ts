import {
  defaultSyncedClientSettings,
  type SyncedClientSettings,
} from "../../src/preferences/client-settings-record";
import { seededAccounts } from "./accounts";
import type { PerUser } from "./per-user";

/** The revision grows by one with every patch. */
export type ClientSettings = { settings: SyncedClientSettings; revision: number };

export const newClientSettings = (): ClientSettings => ({
  settings: structuredClone(defaultSyncedClientSettings),
  revision: 1,
});

/** The seeded learners have chosen their languages. */
export const seedClientSettings = (): PerUser<ClientSettings> =>
  Object.fromEntries(seededAccounts.map(({ id }) => [id, newClientSettings()]));
