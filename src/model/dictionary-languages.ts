import { learningLanguageLabels, learningLanguages } from "./learning-languages";

/** The languages in which meanings can be shown. */
export const dictionaryDisplayLanguages = learningLanguages.map((value) => ({
  value,
  label: learningLanguageLabels[value],
}));
