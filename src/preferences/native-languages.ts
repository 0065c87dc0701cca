// Not run by the app: the web app's interface languages, for the settings that it shares with the server.

import {
  type LearningLanguage,
  learningLanguages,
  learningLanguageUiLocales,
} from "@/model/learning-languages";

export { dictionaryDisplayLanguages as nativeLanguageOptions } from "@/model/dictionary-languages";
export { learningLanguageUiLocales as nativeLanguageUiLocales } from "@/model/learning-languages";

export const webInterfaceLocales = learningLanguages.map((language) => learningLanguageUiLocales[language]);

export function nativeLanguageForUiLocale(locale: string): LearningLanguage {
  const language = learningLanguages.find((candidate) => learningLanguageUiLocales[candidate] === locale);
  if (!language) throw new Error(`Unknown interface language: ${locale}`);
  return language;
}
