/*
 * Gives the settings record and its patch their types, and holds the values that stand in for a
 * record until one is there. The schema imports are for types alone and vanish when compiled, so
 * reading the defaults loads no schema through them.
 */
import type { z } from "zod";
import { defaultEbookReaderSettings } from "./client-settings-choices";
import type { clientSettingsObject, syncedClientSettingsPatchSchema } from "./client-settings-schema";
import { defaultZavTools } from "./zav-tools";

// Every start reads the defaults. The checks, which take long to put together, wait until something uses them.

export const CLIENT_SETTINGS_SCHEMA_VERSION = 2;

/** One record for each account, shared by all of its clients. */
export type SyncedClientSettings = z.infer<typeof clientSettingsObject>;
export type SyncedClientSettingsPatch = z.infer<typeof syncedClientSettingsPatchSchema>;

/**
 * Optional settings such as `webUiLocale` are left out, so a missing one still tells that nothing
 * was chosen. Spreads of this object share its nested groups: copy a group before changing it.
 */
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

/**
 * The key moves with the constant, so raising the version leaves the earlier one without an entry.
 */
export const syncedClientSettingsDefaultsByVersion = {
  [CLIENT_SETTINGS_SCHEMA_VERSION]: defaultSyncedClientSettings,
};
