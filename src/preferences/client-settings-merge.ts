// Not run by the app: how the server takes over a change of the settings.

import { type BrowserReadingSettings, defaultBrowserReadingSettings } from "./browser-reading";
import type { SyncedClientSettings, SyncedClientSettingsPatch } from "./client-settings-record";
import { syncedClientSettingsSchema } from "./client-settings-schema";
import { nativeLanguageForUiLocale, nativeLanguageUiLocales } from "./native-languages";

/** A web account whose own language is about to change keeps reading its interface as before. */
function mergedUiLocale(current: SyncedClientSettings, patch: SyncedClientSettingsPatch) {
  if (patch.webUiLocale !== undefined) return patch.webUiLocale;
  const language = patch.nativeSubtitleLanguage;
  if (current.webUiLocale || !language || language === current.nativeSubtitleLanguage)
    return current.webUiLocale;
  return nativeLanguageUiLocales[current.nativeSubtitleLanguage];
}

/** Choosing a language by hand ends following. */
function mergedFollowing(current: SyncedClientSettings, patch: SyncedClientSettingsPatch) {
  if (patch.translationFollowsUi !== undefined) return patch.translationFollowsUi;
  return patch.nativeSubtitleLanguage && current.translationFollowsUi ? false : current.translationFollowsUi;
}

function mergedBrowserReading(
  current: SyncedClientSettings["zavBrowserReading"],
  patch: SyncedClientSettingsPatch["zavBrowserReading"],
): BrowserReadingSettings {
  const merged = { ...defaultBrowserReadingSettings, ...current, ...patch };
  const named = patch?.readingActions;
  const place = current?.readingActions?.findIndex(({ id }) => id === "translateSentence") ?? -1;
  const kept = current?.readingActions?.[place];
  // Clients from before this action send lists without it; the learner's choice must outlive them.
  if (kept && named && !named.some(({ id }) => id === kept.id))
    merged.readingActions = [...named.slice(0, place), kept, ...named.slice(place)];
  return merged;
}

/** The record after a patch. Throws, and so changes nothing, when the result breaks a rule. */
export function mergeSyncedClientSettingsPatch(
  current: SyncedClientSettings,
  patch: SyncedClientSettingsPatch,
): SyncedClientSettings {
  const webUiLocale = mergedUiLocale(current, patch);
  const translationFollowsUi = mergedFollowing(current, patch);
  const { dictionaryTagVisibility, zavBrowserReading } = patch;
  return syncedClientSettingsSchema.parse({
    ...current,
    ...patch,
    ...(webUiLocale !== undefined && { webUiLocale }),
    ...(translationFollowsUi !== undefined && { translationFollowsUi }),
    ...(translationFollowsUi &&
      webUiLocale && { nativeSubtitleLanguage: nativeLanguageForUiLocale(webUiLocale) }),
    ...(dictionaryTagVisibility && {
      dictionaryTagVisibility: { ...current.dictionaryTagVisibility, ...dictionaryTagVisibility },
    }),
    ...((current.zavBrowserReading || zavBrowserReading) && {
      zavBrowserReading: mergedBrowserReading(current.zavBrowserReading, zavBrowserReading),
    }),
    zavTools: { ...current.zavTools, ...patch.zavTools },
    subtitleHighlights: { ...current.subtitleHighlights, ...patch.subtitleHighlights },
    transcriptFormat: { ...current.transcriptFormat, ...patch.transcriptFormat },
    readerFormat: { ...current.readerFormat, ...patch.readerFormat },
    ebookReader: { ...current.ebookReader, ...patch.ebookReader },
  });
}

const nestedRecords = [
  "dictionaryTagVisibility",
  "zavBrowserReading",
  "zavTools",
  "subtitleHighlights",
  "transcriptFormat",
  "readerFormat",
  "ebookReader",
] as const;

/** One patch that does what the first and then the second would do. */
export function mergeSyncedClientSettingsPatches(
  first: SyncedClientSettingsPatch,
  second: SyncedClientSettingsPatch,
): SyncedClientSettingsPatch {
  const nested = nestedRecords
    .filter((key) => first[key] || second[key])
    .map((key) => [key, { ...first[key], ...second[key] }]);
  return { ...first, ...second, ...Object.fromEntries(nested) };
}
