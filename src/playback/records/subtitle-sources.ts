/*
 * Picks the subtitle file for the spoken text and the one for its translation out of an episode's
 * record, falling back to English and then Chinese when the episode's own language has none.
 */
import { asRecord, asString, type LooseRecord } from "@/model/record-fields";
import { subtitleAssetLanguage } from "@/model/subtitle-languages";

const fileOf = (episode: LooseRecord, language: unknown) => {
  const file = asRecord(asRecord(episode.subtitles)[String(language)]);
  return asString(file.url) ?? asString(file.srtUrl);
};

/** Which files hold what is said and what it means. Only some languages have subtitle files. */
export function subtitleSources(episode: LooseRecord, wantedLanguage: string | undefined) {
  const language = wantedLanguage ?? (episode.language === "chinese" ? "en" : "zh-Hans");
  const assetLanguage = subtitleAssetLanguage(language);
  const source =
    fileOf(episode, episode.language) ??
    asString(episode.subtitleUrl) ??
    fileOf(episode, "english") ??
    fileOf(episode, "chinese");
  // Without an asset language there is no translation. If the fallback already chose this same
  // file as source, it is dropped below, so no line appears twice.
  const translation = assetLanguage && fileOf(episode, assetLanguage);
  return {
    source,
    translation: translation === source ? undefined : translation,
    translationLanguage: language,
    assetLanguage,
  };
}
