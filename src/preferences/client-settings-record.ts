import { z } from "zod";
import { dictionaryTagPreferenceKeys } from "@/model/dictionary-tags";
import { learningLanguageSchema } from "@/model/learning-languages";
import { browserReadingSettingsSchema } from "./browser-reading";
import { webInterfaceLocales } from "./native-languages";
import { zavSpeechVoice } from "./speech-voices";
import {
  defaultEbookReaderSettings,
  ebookReaderPatchSchema,
  ebookReaderSettingsSchema,
  readerFormatSchema,
  transcriptFormatSchema,
} from "./text-display-settings";
import { defaultZavTools, zavToolsPatchSchema, zavToolsSchema } from "./zav-tools";

export const CLIENT_SETTINGS_SCHEMA_VERSION = 2;

export const targetLanguages = ["en"] as const;
export type TargetLanguage = (typeof targetLanguages)[number];

export const episodeChatPersonas = [
  "patient-coach",
  "direct-coach",
  "curious-classmate",
  "cultural-guide",
  "snarky-friend",
  "tsundere-scholar",
  "theatrical-villain",
  "laidback-strategist",
] as const;
export type EpisodeChatPersona = (typeof episodeChatPersonas)[number];

/** Personas that were merged into others; old records still name them. */
const mergedPersonas = {
  "socratic-guide": "curious-classmate",
  "exam-tutor": "direct-coach",
  "casual-partner": "laidback-strategist",
} as const satisfies Record<string, EpisodeChatPersona>;
const isMerged = (id: string): id is keyof typeof mergedPersonas => Object.hasOwn(mergedPersonas, id);

export const episodeChatPersonaSchema = z
  .enum([...episodeChatPersonas, "socratic-guide", "exam-tutor", "casual-partner"])
  .transform((id): EpisodeChatPersona => (isMerged(id) ? mergedPersonas[id] : id));

const subtitleHighlightsSchema = z.strictObject({
  wordbookCandidate: z.boolean(),
  phraseCandidate: z.boolean(),
  learningWord: z.boolean(),
  learningPhrase: z.boolean(),
  savedSentence: z.boolean(),
});

/** The fields that a record and a patch check alike. */
const plainFields = {
  nativeSubtitleLanguage: learningLanguageSchema,
  targetLanguage: z.enum(targetLanguages),
  showTranslatedSubtitles: z.boolean(),
  videoSubtitleFontSize: z.int().min(12).max(24),
  episodeChatPersona: episodeChatPersonaSchema,
  markWordbookCandidatesMasteredOnPageTurn: z.boolean(),
  markWordbookCandidatePhrasesMasteredOnPageTurn: z.boolean(),
};
const optionalFields = {
  /** The interface language that the account chose on the web. */
  webUiLocale: z.enum(webInterfaceLocales).nullable().optional(),
  /** The learner's own language follows `webUiLocale`. */
  translationFollowsUi: z.boolean().optional(),
  dictionaryTagVisibility: z.partialRecord(z.enum(dictionaryTagPreferenceKeys), z.boolean()).optional(),
  zavWordHighlights: z.boolean().optional(),
  zavSelectionMenu: z.boolean().optional(),
};

export const clientSettingsObject = z.strictObject({
  ...plainFields,
  ...optionalFields,
  subtitleHighlights: subtitleHighlightsSchema,
  transcriptFormat: transcriptFormatSchema,
  readerFormat: readerFormatSchema,
  zavUseLearningProfile: z.boolean().default(true),
  zavTools: zavToolsSchema.default(defaultZavTools),
  zavBrowserReading: browserReadingSettingsSchema.optional(),
  zavSpeechVoice: zavSpeechVoice.optional(),
  ebookReader: ebookReaderSettingsSchema.default(defaultEbookReaderSettings),
});
/** One record for each account, shared by all of its clients. */
export type SyncedClientSettings = z.infer<typeof clientSettingsObject>;

type MasterySettings = Pick<
  SyncedClientSettings,
  | "subtitleHighlights"
  | "markWordbookCandidatesMasteredOnPageTurn"
  | "markWordbookCandidatePhrasesMasteredOnPageTurn"
>;

/** Turning a page must not master words that the learner was never shown. */
export function validateCandidateMasterySettings(settings: MasterySettings, issues: z.RefinementCtx) {
  const { subtitleHighlights } = settings;
  if (settings.markWordbookCandidatesMasteredOnPageTurn && !subtitleHighlights.wordbookCandidate)
    issues.addIssue({
      code: "custom",
      path: ["markWordbookCandidatesMasteredOnPageTurn"],
      message: "Automatic candidate mastery requires candidate highlights to be enabled.",
    });
  if (settings.markWordbookCandidatePhrasesMasteredOnPageTurn && !subtitleHighlights.phraseCandidate)
    issues.addIssue({
      code: "custom",
      path: ["markWordbookCandidatePhrasesMasteredOnPageTurn"],
      message: "Automatic candidate phrase mastery requires phrase candidate highlights to be enabled.",
    });
}

export const syncedClientSettingsSchema = clientSettingsObject.superRefine(validateCandidateMasterySettings);

/** A patch holds what it changes: no default may slip in, or one switch would turn on others. */
export const syncedClientSettingsPatchSchema = z
  .strictObject({
    ...plainFields,
    ...optionalFields,
    subtitleHighlights: subtitleHighlightsSchema.partial(),
    transcriptFormat: transcriptFormatSchema.partial(),
    readerFormat: readerFormatSchema.partial(),
    zavUseLearningProfile: z.boolean(),
    zavTools: zavToolsPatchSchema,
    zavBrowserReading: browserReadingSettingsSchema.partial(),
    ebookReader: ebookReaderPatchSchema,
  })
  .partial()
  .refine((patch) => Object.keys(patch).length > 0, "At least one client setting is required.");
export type SyncedClientSettingsPatch = z.infer<typeof syncedClientSettingsPatchSchema>;

export const defaultSyncedClientSettings: SyncedClientSettings = {
  nativeSubtitleLanguage: "zh-Hans",
  targetLanguage: "en",
  showTranslatedSubtitles: false,
  subtitleHighlights: {
    wordbookCandidate: true,
    phraseCandidate: true,
    learningWord: true,
    learningPhrase: true,
    savedSentence: true,
  },
  videoSubtitleFontSize: 18,
  transcriptFormat: { fontSize: 16, lineHeight: 170, font: "sans", translationStyle: "marked" },
  episodeChatPersona: "patient-coach",
  zavUseLearningProfile: true,
  zavTools: defaultZavTools,
  readerFormat: {
    fontSize: 18,
    lineHeight: 170,
    width: "medium",
    font: "sans",
    textAlign: "left",
    paragraphSpacing: "standard",
    translationStyle: "marked",
  },
  ebookReader: defaultEbookReaderSettings,
  markWordbookCandidatesMasteredOnPageTurn: false,
  markWordbookCandidatePhrasesMasteredOnPageTurn: false,
};

export const syncedClientSettingsDefaultsByVersion = {
  [CLIENT_SETTINGS_SCHEMA_VERSION]: defaultSyncedClientSettings,
};
