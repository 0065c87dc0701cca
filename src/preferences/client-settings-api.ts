import { z } from "zod";
import { readServerErrorData } from "@/server/transport/server-error";
import {
  defaultSyncedClientSettings,
  type SyncedClientSettings,
  type SyncedClientSettingsPatch,
} from "./client-settings-record";

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** What is left out, or of a kind that would break a screen, has its default. */
function withDefaults<Value>(defaults: Value, given: unknown): Value;
function withDefaults(defaults: unknown, given: unknown) {
  if (given === undefined) return defaults;
  if (!isRecord(defaults)) return defaults === null || typeof given === typeof defaults ? given : defaults;
  if (!isRecord(given)) return defaults;
  const known = Object.entries(defaults).map(([key, value]) => [key, withDefaults(value, given[key])]);
  return { ...given, ...Object.fromEntries(known) };
}

/** Only the shell is checked: the record may hold more, and newer values, than this app knows. */
export const syncedSettingsSchema = z
  .looseObject({})
  .transform((settings): SyncedClientSettings => withDefaults(defaultSyncedClientSettings, settings));

const clientSettingsResponseSchema = z.looseObject({
  settings: syncedSettingsSchema,
  /** Higher is newer. */
  revision: z.number(),
  supportsDictionaryTagVisibility: z.boolean().catch(false),
  supportsTranslationFollowsUi: z.boolean().catch(false),
});
export type MobileClientSettingsResponse = z.infer<typeof clientSettingsResponseSchema>;

/** Settings that only newer servers know. A flag is sent as true or not at all. */
type KnownToClient = { includeTranslationFollowsUi?: true; includeDictionaryTagVisibility?: true };

export type ClientSettingsTransport = {
  get(input: KnownToClient | undefined, signal?: AbortSignal): Promise<unknown>;
  patch(input: KnownToClient & { patch: SyncedClientSettingsPatch }): Promise<unknown>;
};

/** From the newest server to the oldest, which refuses any input. */
const readInputs: (KnownToClient | undefined)[] = [
  { includeTranslationFollowsUi: true, includeDictionaryTagVisibility: true },
  { includeTranslationFollowsUi: true },
  undefined,
];

async function readWith(
  get: ClientSettingsTransport["get"],
  [input, ...older]: typeof readInputs,
  signal?: AbortSignal,
): Promise<MobileClientSettingsResponse> {
  try {
    return clientSettingsResponseSchema.parse(await get(input, signal));
  } catch (error) {
    if (older.length === 0 || readServerErrorData(error).code !== "BAD_REQUEST") throw error;
    return readWith(get, older, signal);
  }
}

export const createClientSettingsApi = (transport: ClientSettingsTransport) => ({
  read: ({ signal }: { signal?: AbortSignal } = {}) => readWith(transport.get, readInputs, signal),

  async patch(
    patch: SyncedClientSettingsPatch,
    includeTranslationFollowsUi: boolean,
    includeDictionaryTagVisibility = false,
  ) {
    const reply = await transport.patch({
      patch,
      ...(includeDictionaryTagVisibility && { includeDictionaryTagVisibility }),
      ...(includeTranslationFollowsUi && { includeTranslationFollowsUi }),
    });
    return clientSettingsResponseSchema.parse(reply);
  },
});
export type ClientSettingsApi = ReturnType<typeof createClientSettingsApi>;
