/*
 * Runs loads and saves of the settings against a faked transport and checks what the caller or the
 * query cache ends up with. Loads call `read` on an API built from mock functions. Saves go
 * through `save`, which seeds the cache for one user, runs the real mutation options and returns
 * the calls that were sent along with the cache entry. The tests of a save share `cache`, which is
 * made anew before each of them.
 */
import { onlineManager, QueryClient } from "@tanstack/react-query";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { createClientSettingsApi } from "./client-settings-api";
import { defaultSyncedClientSettings } from "./client-settings-record";
import { createClientSettingsQueries } from "./client-settings-sync";

const reply = (revision: number, settings: object = defaultSyncedClientSettings) => ({ settings, revision });
const refusal = (code: string) => Object.assign(new Error("refused"), { data: { code } });

const api = (get: jest.Mock, patch = jest.fn()) => createClientSettingsApi({ get, patch });

test("asks an older server for less, down to nothing", async () => {
  // Each refusal makes the read drop one flag, so the third request goes out without input and is
  // answered.
  const get = jest
    .fn()
    .mockRejectedValueOnce(refusal("BAD_REQUEST"))
    .mockRejectedValueOnce(refusal("BAD_REQUEST"))
    .mockResolvedValue(reply(3, { nativeSubtitleLanguage: "ja", somethingNewer: 1 }));
  // The unknown `somethingNewer` is kept, and the settings that the reply lacks come from the
  // defaults. Both flags are false because only the bare request succeeded.
  await expect(api(get).read()).resolves.toEqual({
    settings: { ...defaultSyncedClientSettings, nativeSubtitleLanguage: "ja", somethingNewer: 1 },
    revision: 3,
    supportsDictionaryTagVisibility: false,
    supportsTranslationFollowsUi: false,
  });
  expect(get.mock.calls.map(([input]) => input)).toEqual([
    { includeTranslationFollowsUi: true, includeDictionaryTagVisibility: true },
    { includeTranslationFollowsUi: true },
    undefined,
  ]);
});

test("a setting that is missing or of another kind has its default", async () => {
  // Three kinds of damage: null for a group, a number for a language, and a tool list that holds
  // only part of the tools. The first two fall back whole, while the list is filled up tool by
  // tool.
  const settings = {
    transcriptFormat: null,
    zavTools: { searchWeb: false, newTool: true },
    targetLanguage: 7,
  };
  const { zavTools } = defaultSyncedClientSettings;
  await expect(api(jest.fn(async () => reply(1, settings))).read()).resolves.toMatchObject({
    settings: { ...defaultSyncedClientSettings, zavTools: { ...zavTools, searchWeb: false, newTool: true } },
  });
});

// The second row refuses the bare request too, so there is nothing smaller left to ask for.
test.each([
  ["a refusal for another reason", () => Promise.reject(refusal("UNAUTHORIZED"))],
  ["a refusal of everything", () => Promise.reject(refusal("BAD_REQUEST"))],
  ["a reply without settings", () => Promise.resolve({ revision: 1 })],
  ["an empty reply", () => Promise.resolve(null)],
])("%s is a failed load", async (_, answer) => {
  await expect(api(jest.fn<Promise<unknown>, []>(answer)).read()).rejects.toThrow();
});

describe("a save", () => {
  const key = [...mobileQueryKeys.clientSettings, "ann"];
  let cache: QueryClient;
  beforeEach(() => {
    cache = new QueryClient();
  });
  afterEach(() => cache.clear());

  // A failed save is swallowed here, so that a test can look at the cache or at the mutation's
  // status afterwards.
  async function save(cached: object, answer: () => Promise<object>, get = jest.fn()) {
    cache.setQueryData(key, cached);
    const patch = jest.fn(answer);
    const options = createClientSettingsQueries(api(get, patch)).clientSettingsSave(cache);
    const change = { userId: "ann", patch: { nativeSubtitleLanguage: "ja" as const } };
    await cache
      .getMutationCache()
      .build(cache, options)
      .execute(change)
      .catch(() => {});
    return { sent: patch.mock.calls, kept: cache.getQueryState<{ revision: number; from?: string }>(key) };
  }

  // Only a cached revision that is strictly higher wins: 7 beats an answer of 5, but at 7 against
  // 7 the reply is taken.
  test.each([
    [5, 7, "cache"],
    [7, 7, "reply"],
    [8, 7, "reply"],
  ])("answered with revision %i beside revision %i keeps the %s", async (answered, cached, from) => {
    const { kept } = await save({ ...reply(cached), from: "cache" }, async () => ({
      ...reply(answered),
      from: "reply",
    }));
    expect(kept?.data).toMatchObject({ from });
    // No component watches the query, so invalidating it starts no load and the mark stays to be
    // seen.
    expect(kept?.isInvalidated).toBe(true);
  });

  test("that fails leaves the record and has it read again", async () => {
    const { kept } = await save(reply(7), () => Promise.reject(new Error("offline")));
    expect(kept).toMatchObject({ data: { revision: 7 }, isInvalidated: true });
  });

  // After the error the record is read again and compared with the patch, which asked for "ja".
  // Both rows read revision 8, so the language decides, not the revision.
  test.each([
    ["whose answer alone was lost is a save", "ja", "success"],
    ["that never arrived has failed", "de", "error"],
  ])("%s", async (_, nativeSubtitleLanguage, status) => {
    const stored = reply(8, { ...defaultSyncedClientSettings, nativeSubtitleLanguage });
    await save(
      reply(7),
      () => Promise.reject(new Error("offline")),
      jest.fn(async () => stored),
    );
    expect(cache.getMutationCache().getAll()[0]?.state.status).toBe(status);
  });

  test("keeps what the server is known to support", async () => {
    const { kept } = await save({ ...reply(1), supportsTranslationFollowsUi: true }, async () => reply(2));
    expect(kept?.data).toMatchObject({ revision: 2, supportsTranslationFollowsUi: true });
  });

  // The cache is cleared while the answer is on its way. The updater then finds no record and
  // returns undefined, for which the query client makes no entry.
  test("answered after the sign-out leaves nothing behind", async () => {
    const { kept } = await save(reply(1), async () => {
      cache.clear();
      return reply(2);
    });
    expect(kept).toBeUndefined();
  });

  // In the default network mode the mutation would pause while offline, and `patch` would not be
  // called. The online state is global, so it is set back for the tests that follow.
  test("does not wait for a network, since it would hold up later ones", async () => {
    onlineManager.setOnline(false);
    const { sent } = await save(reply(1), () => Promise.reject(new Error("offline")));
    onlineManager.setOnline(true);
    expect(sent).toHaveLength(1);
  });

  // The first record has neither a `translationFollowsUi` value nor the tag flag, so the patch
  // goes alone. In the second, `false` counts as known, since only undefined means that the server
  // did not send the setting.
  test("asks for newer settings only where the server knows them", async () => {
    const answer = async () => reply(2);
    const patch = { nativeSubtitleLanguage: "ja" };
    expect((await save(reply(1), answer)).sent).toEqual([[{ patch }]]);
    const newer = {
      ...reply(1, { ...defaultSyncedClientSettings, translationFollowsUi: false }),
      supportsDictionaryTagVisibility: true,
    };
    expect((await save(newer, answer)).sent).toEqual([
      [{ patch, includeTranslationFollowsUi: true, includeDictionaryTagVisibility: true }],
    ]);
  });
});
