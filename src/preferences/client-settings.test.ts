/*
 * Checks the rules of the settings record as plain data, with no server or cache. It covers what
 * the schemas refuse or fill in, how a patch is merged into a record or into another patch, and
 * how records of earlier versions are brought to the present one. Most cases spread a few changes
 * over the shared defaults, so a result that differs points to those fields.
 */
import { mergeSyncedClientSettingsPatch, mergeSyncedClientSettingsPatches } from "./client-settings-merge";
import { migrateSyncedClientSettings, syncedClientSettingsReadSchema } from "./client-settings-migration";
import { defaultSyncedClientSettings, type SyncedClientSettings } from "./client-settings-record";
import { syncedClientSettingsPatchSchema, syncedClientSettingsSchema } from "./client-settings-schema";
import { nativeLanguageForUiLocale } from "./native-languages";
import { defaultReadingActions } from "./reading-actions";

const defaults = defaultSyncedClientSettings;

test("a record from before some settings existed gets their defaults", () => {
  // Takes out three settings for which the record schema has a default of its own.
  const { zavUseLearningProfile, zavTools, ebookReader, ...older } = defaults;
  expect(syncedClientSettingsSchema.parse(older)).toEqual(defaults);
  // These two tools have no default in the schema, so a tool record must name them. The others are
  // filled in as on, and the `false` given here has to survive that.
  const twoTools = { lookupDictionary: true, saveVocabulary: false };
  const read = syncedClientSettingsSchema.parse({
    ...older,
    zavTools: twoTools,
    episodeChatPersona: "exam-tutor",
  });
  expect(read.zavTools).toEqual({ ...zavTools, saveVocabulary: false });
  expect(read.episodeChatPersona).toBe("direct-coach");
});

// Each change is laid over a valid record, so it alone can cause the refusal. A record without
// `zavTools` gets the default, but one that has it with `saveVocabulary` missing fails. The last
// row breaks no single field, only the rule between the switch and its highlight.
test.each([
  ["a tool record without a basic tool", { zavTools: { lookupDictionary: true } }],
  ["an unknown tool", { zavTools: { ...defaults.zavTools, flyToTheMoon: true } }],
  ["a reader font below 15", { readerFormat: { ...defaults.readerFormat, fontSize: 14 } }],
  [
    "a line height between the steps",
    { transcriptFormat: { ...defaults.transcriptFormat, lineHeight: 175 } },
  ],
  ["an unknown dictionary tag", { dictionaryTagVisibility: { A1: true, Z9: true } }],
  [
    "mastering words that are not highlighted",
    {
      markWordbookCandidatesMasteredOnPageTurn: true,
      subtitleHighlights: { ...defaults.subtitleHighlights, wordbookCandidate: false },
    },
  ],
])("refuses %s", (_, change) => {
  expect(syncedClientSettingsSchema.safeParse({ ...defaults, ...change }).success).toBe(false);
});

// Comparing the whole result shows whether a default slipped in: with the record's tool schema,
// switching `searchWeb` off would bring other tools back as on.
test("a patch holds what it names and nothing else", () => {
  for (const patch of [
    { zavTools: { searchWeb: false } },
    { ebookReader: { scale: 2 } },
    { webUiLocale: null, dictionaryTagVisibility: { toefl: true } },
  ])
    expect(syncedClientSettingsPatchSchema.parse(patch)).toEqual(patch);
  // The record has a `zavSpeechVoice`, but the patch schema does not list it and is strict, so it
  // is refused as an unknown key.
  expect(syncedClientSettingsPatchSchema.safeParse({ zavSpeechVoice: "longanyang" }).success).toBe(false);
  expect(syncedClientSettingsPatchSchema.safeParse({}).error?.issues[0]?.message).toBe(
    "At least one client setting is required.",
  );
});

type Languages = Pick<
  SyncedClientSettings,
  "nativeSubtitleLanguage" | "webUiLocale" | "translationFollowsUi"
>;

// The columns are title, present settings, patch and expected settings. In the first row no web
// interface was recorded yet, so the merge writes down "zh-CN", which belongs to the old
// "zh-Hans", before the language becomes "ja". In the last row following stays on, but with a null
// locale the language remains "en".
test.each<[string, Languages, Partial<Languages>, Languages]>([
  [
    "the web interface stays when the language first changes",
    { nativeSubtitleLanguage: "zh-Hans" },
    { nativeSubtitleLanguage: "ja" },
    { nativeSubtitleLanguage: "ja", webUiLocale: "zh-CN" },
  ],
  [
    "the language follows the web interface",
    { nativeSubtitleLanguage: "en", webUiLocale: "en-US", translationFollowsUi: true },
    { webUiLocale: "de-DE" },
    { nativeSubtitleLanguage: "de", webUiLocale: "de-DE", translationFollowsUi: true },
  ],
  [
    "a language chosen by hand ends following",
    { nativeSubtitleLanguage: "zh-Hans", webUiLocale: "zh-CN", translationFollowsUi: true },
    { nativeSubtitleLanguage: "ko" },
    { nativeSubtitleLanguage: "ko", webUiLocale: "zh-CN", translationFollowsUi: false },
  ],
  [
    "following starts with the present web interface",
    { nativeSubtitleLanguage: "en", webUiLocale: "ja-JP", translationFollowsUi: false },
    { translationFollowsUi: true },
    { nativeSubtitleLanguage: "ja", webUiLocale: "ja-JP", translationFollowsUi: true },
  ],
  [
    "without a web interface there is nothing to follow",
    { nativeSubtitleLanguage: "en", webUiLocale: "en-US", translationFollowsUi: true },
    { webUiLocale: null },
    { nativeSubtitleLanguage: "en", webUiLocale: null, translationFollowsUi: true },
  ],
])("%s", (_, current, patch, expected) => {
  expect(mergeSyncedClientSettingsPatch({ ...defaults, ...current }, patch)).toEqual({
    ...defaults,
    ...expected,
  });
});

// The patch's list does not name `translateSentence`, as from a client that does not know it.
// Taking that list as it is would lose the learner's choice to have it off.
test("a list of actions from an older client keeps the learner's sentence translation in its place", () => {
  const list = defaultReadingActions.map((id) => ({ id, enabled: true }));
  const known = [
    ...list.filter(({ id }) => id !== "translateSentence"),
    { id: "natural" as const, enabled: false },
  ];
  const off = { id: "translateSentence" as const, enabled: false };
  // The stored list has the switched-off action at index 1.
  const current = {
    ...defaults,
    zavBrowserReading: { enabled: true, disabledSites: [], readingActions: known.toSpliced(1, 0, off) },
  };
  const merged = mergeSyncedClientSettingsPatch(current, {
    zavBrowserReading: { readingActions: known.toReversed() },
  });
  // The order of the patch holds for the actions it names, and the one it lacks goes back in at
  // index 1, still off.
  expect(merged.zavBrowserReading?.readingActions).toEqual(known.toReversed().toSpliced(1, 0, off));
});

// The patch is valid by itself. The conflict shows only in the merged record, where the mastery
// switch is already on, so the rule has to be checked after merging.
test("a merge that breaks a rule is refused", () => {
  const current = { ...defaults, markWordbookCandidatesMasteredOnPageTurn: true };
  expect(() =>
    mergeSyncedClientSettingsPatch(current, { subtitleHighlights: { wordbookCandidate: false } }),
  ).toThrow("Automatic candidate mastery requires candidate highlights to be enabled.");
});

// Groups are joined key by key, so both tools stay off, while for a plain setting the later patch
// wins.
test("two patches become one", () => {
  expect(
    mergeSyncedClientSettingsPatches(
      { zavTools: { searchWeb: false }, showTranslatedSubtitles: true },
      { zavTools: { sendGmail: false }, showTranslatedSubtitles: false },
    ),
  ).toEqual({ zavTools: { searchWeb: false, sendGmail: false }, showTranslatedSubtitles: false });
});

describe("records of earlier versions", () => {
  // The older shapes are cut from the present defaults: version 1 has no `videoSubtitleFontSize`,
  // and version 0 also lacks the transcript format and both mastery switches.
  const { videoSubtitleFontSize, ...version1 } = defaults;
  const {
    transcriptFormat,
    markWordbookCandidatesMasteredOnPageTurn,
    markWordbookCandidatePhrasesMasteredOnPageTurn,
    ...version0
  } = version1;

  test("start anew with their font sizes and keep the rest", () => {
    // The stored size of 20 goes back to the default 16 and the video scale of 120 is dropped,
    // leaving 18, but the serif font is kept.
    const stored = {
      ...version1,
      transcriptFormat: { ...transcriptFormat, fontSize: 20, font: "serif" },
      subtitleFontScale: { videoOverlay: 120 },
    };
    expect(migrateSyncedClientSettings(1, stored)).toEqual({
      ...defaults,
      transcriptFormat: { ...transcriptFormat, font: "serif" },
    });
  });

  test("may name their languages in words", () => {
    const stored = {
      ...version0,
      nativeSubtitleLanguage: "japanese",
      targetLanguage: "english",
      subtitleFontScale: { videoOverlay: 100, transcriptView: 100 },
    };
    expect(migrateSyncedClientSettings(0, stored)).toEqual({ ...defaults, nativeSubtitleLanguage: "ja" });
    // A version 0 record that holds a mastery switch is refused even though its value is false:
    // the field does not belong to that version.
    expect(() =>
      migrateSyncedClientSettings(0, { ...stored, markWordbookCandidatesMasteredOnPageTurn }),
    ).toThrow();
  });

  test("from the future are refused, but a tool that came later is only left out", () => {
    expect(() => migrateSyncedClientSettings(3, defaults)).toThrow("Unsupported client settings version: 3");
    const newer = { ...defaults, zavTools: { ...defaults.zavTools, flyToTheMoon: true } };
    // The read schema drops the unknown tool that `syncedClientSettingsSchema` refuses in the
    // table above.
    expect(syncedClientSettingsReadSchema.parse(newer)).toEqual(defaults);
  });
});

// An unknown locale throws instead of falling back to some language.
test("an interface language names its learning language", () => {
  expect(nativeLanguageForUiLocale("ko-KR")).toBe("ko");
  expect(() => nativeLanguageForUiLocale("fr-FR")).toThrow("Unknown interface language: fr-FR");
});
