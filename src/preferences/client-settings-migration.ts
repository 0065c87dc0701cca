// Not run by the app: how the server reads settings from before.

import { z } from "zod";
import { learningLanguageSchema } from "@/model/learning-languages";
import { defaultEbookReaderSettings, targetLanguages } from "./client-settings-choices";
import { defaultSyncedClientSettings, type SyncedClientSettings } from "./client-settings-record";
import {
  clientSettingsObject,
  syncedClientSettingsSchema,
  validateCandidateMasterySettings,
  zavToolsSchema,
} from "./client-settings-schema";
import { ebookReaderSettingsSchema } from "./text-display-settings";
import { defaultZavTools } from "./zav-tools";

const languageNames = new Map([
  ["english", "en"],
  ["chinese", "zh-Hans"],
  ["japanese", "ja"],
  ["german", "de"],
  ["korean", "ko"],
  ["hindi", "hi"],
]);
const storedLanguage = z
  .string()
  .transform((text) => languageNames.get(text) ?? text)
  .pipe(learningLanguageSchema);

/** Records were once written with the names of languages in place of their codes. */
const storedObject = clientSettingsObject.extend({
  nativeSubtitleLanguage: storedLanguage,
  targetLanguage: z
    .string()
    .transform((text) => (text === "english" ? "en" : text))
    .pipe(z.enum(targetLanguages)),
  ebookReader: ebookReaderSettingsSchema
    .extend({ translationLanguage: storedLanguage })
    .default(defaultEbookReaderSettings),
});

const fontScale = z.int().min(80).max(150).multipleOf(10);

const version1 = storedObject
  .omit({ videoSubtitleFontSize: true })
  .extend({ subtitleFontScale: z.strictObject({ videoOverlay: fontScale }) });
const earlyVersion1 = version1
  .omit({ transcriptFormat: true })
  .extend({ subtitleFontScale: z.strictObject({ videoOverlay: fontScale, transcriptView: fontScale }) });
const version0 = earlyVersion1.omit({
  markWordbookCandidatesMasteredOnPageTurn: true,
  markWordbookCandidatePhrasesMasteredOnPageTurn: true,
});

/** Sizes were percentages then; they start anew at the defaults. */
function upgrade({
  subtitleFontScale: _,
  ...stored
}: z.infer<typeof version1> | z.infer<typeof earlyVersion1>): SyncedClientSettings {
  const { videoSubtitleFontSize, transcriptFormat } = defaultSyncedClientSettings;
  const format = "transcriptFormat" in stored ? stored.transcriptFormat : transcriptFormat;
  return syncedClientSettingsSchema.parse({
    ...stored,
    videoSubtitleFontSize,
    transcriptFormat: { ...format, fontSize: transcriptFormat.fontSize },
  });
}

/** Reads a record that was stored under an earlier version of its schema. */
export function migrateSyncedClientSettings(version: number, stored: unknown): SyncedClientSettings {
  switch (version) {
    case 2:
      return storedObject.superRefine(validateCandidateMasterySettings).parse(stored);
    case 1:
      return upgrade(version1.safeParse(stored).data ?? earlyVersion1.parse(stored));
    case 0:
      return upgrade({
        ...version0.parse(stored),
        markWordbookCandidatesMasteredOnPageTurn: false,
        markWordbookCandidatePhrasesMasteredOnPageTurn: false,
      });
    default:
      throw new Error(`Unsupported client settings version: ${version}`);
  }
}

/** For a client that is older than the record: it leaves out the tools that it does not know. */
export const syncedClientSettingsReadSchema = clientSettingsObject
  .extend({ zavTools: zavToolsSchema.strip().default(defaultZavTools) })
  .superRefine(validateCandidateMasterySettings);
