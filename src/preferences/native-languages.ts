import {
  type LearningLanguage,
  learningLanguages,
  learningLanguageUiLocales,
} from "@/i18n/learning-languages";

export { dictionaryDisplayLanguages as nativeLanguageOptions } from "@/dictionary/dictionary-languages";
export { learningLanguageUiLocales as nativeLanguageUiLocales } from "@/i18n/learning-languages";

export const webInterfaceLocales = learningLanguages.map((language) => learningLanguageUiLocales[language]);

export function nativeLanguageForUiLocale(locale: string): LearningLanguage {
  const language = learningLanguages.find((candidate) => learningLanguageUiLocales[candidate] === locale);
  if (!language) throw new Error(`Unknown interface language: ${locale}`);
  return language;
}
