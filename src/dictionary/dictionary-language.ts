import { type LearningLanguage, learningLanguageForLocale } from "@/model/learning-languages";

/** The language of meanings: the learner's choice for the dictionary, else the own language, else the interface's. */
export const chooseDictionaryLanguage = (
  chosen: LearningLanguage | undefined,
  nativeLanguage: LearningLanguage | undefined,
  interfaceLanguage: string,
): LearningLanguage => chosen ?? nativeLanguage ?? learningLanguageForLocale(interfaceLanguage) ?? "en";
