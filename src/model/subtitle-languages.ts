/** The keys under which an episode stores its subtitle files, with their learning-language codes. */
export const subtitleAssetLanguageCodes = {
  english: "en",
  chinese: "zh-Hans",
  japanese: "ja",
} as const;

type SubtitleAssetLanguage = keyof typeof subtitleAssetLanguageCodes;

export const supportedSubtitleLanguages = [
  "english",
  "chinese",
  "japanese",
] as const satisfies readonly SubtitleAssetLanguage[];

export const subtitleAssetLanguage = (languageCode: string) =>
  supportedSubtitleLanguages.find((language) => subtitleAssetLanguageCodes[language] === languageCode);

/** The code of the language that an episode names in its own way. */
export function subtitleLanguageCode(assetLanguage: string | null) {
  const known = supportedSubtitleLanguages.find((language) => language === assetLanguage);
  return known && subtitleAssetLanguageCodes[known];
}
