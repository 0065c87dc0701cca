// Not run by the app, but a new setting begins here: the app uses these types. The checks are the server's.

import { z } from "zod";
import { dictionaryTagPreferenceKeys } from "@/model/dictionary-tags";
import { learningLanguageSchema } from "@/model/learning-languages";
import { browserReadingSettingsSchema } from "./browser-reading";
import {
  defaultEbookReaderSettings,
  type EpisodeChatPersona,
  episodeChatPersonas,
  targetLanguages,
} from "./client-settings-choices";
import { webInterfaceLocales } from "./native-languages";
import { zavSpeechVoice } from "./speech-voices";
import {
  ebookReaderPatchSchema,
  ebookReaderSettingsSchema,
  readerFormatSchema,
  transcriptFormatSchema,
} from "./text-display-settings";
import { defaultZavTools, forEachTool } from "./zav-tools";

/** Tools that came later are on in records from before. */
export const zavToolsSchema = z.strictObject({
  ...forEachTool(z.boolean().default(true)),
  lookupDictionary: z.boolean(),
  saveVocabulary: z.boolean(),
});

/** Without defaults: switching one tool must not touch the others. */
const zavToolsPatchSchema = z.strictObject(forEachTool(z.boolean())).partial();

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

/**
 * Older records lack a new field: unless it is optional, or has a default here and not in the patch, as
 * `zavUseLearningProfile` has, every later change of their settings fails.
 */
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

type MasterySettings = Pick<
  z.infer<typeof clientSettingsObject>,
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
