import {
  type LearningLanguage,
  learningLanguageForLocale,
  learningLanguageSchema,
} from "@/model/learning-languages";

/** The language of meanings: the learner's choice for the dictionary, else the own language, else the interface's. */
export const chooseDictionaryLanguage = (
  stored: string | null | undefined,
  nativeLanguage: LearningLanguage | undefined,
  interfaceLanguage: string,
): LearningLanguage =>
  learningLanguageSchema.safeParse(stored).data ??
  nativeLanguage ??
  learningLanguageForLocale(interfaceLanguage) ??
  "en";
