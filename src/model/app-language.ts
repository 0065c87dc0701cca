/**
 * The interface languages, in the order in which pickers list them. Every text of the app takes its languages from here:
 * add one, and `npm run check` names all that it lacks.
 */
export const supportedLanguages = ["en-US", "zh-CN", "ja-JP", "ko-KR", "de-DE", "hi-IN"] as const;
export type AppLanguage = (typeof supportedLanguages)[number];

type WithoutRegion<Tag> = Tag extends `${infer Code}-${string}` ? Code : never;

/** An interface language without its region, as tables of texts name it. */
export type LanguageCode = WithoutRegion<AppLanguage>;

export const languageCodes = supportedLanguages.map((language) => language.split("-")[0] as LanguageCode);

/** "de" for "de-DE" and "de-AT", nothing for a language that the interface does not speak. */
export function interfaceLanguageCode(tag: string) {
  const [language] = tag.split("-");
  return languageCodes.find((code) => code === language);
}

const names: Record<AppLanguage, string> = {
  "en-US": "English",
  "zh-CN": "中文",
  "ja-JP": "日本語",
  "ko-KR": "한국어",
  "de-DE": "Deutsch",
  "hi-IN": "हिन्दी",
};

/** The language's own name, which no interface language translates. */
export const languageLabel = (language: AppLanguage) => names[language];
