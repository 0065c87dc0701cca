/*
 * Checks that interface and learning languages map onto each other without loss.
 */
import { supportedLanguages } from "./app-language";
import { learningLanguageForLocale, learningLanguageUiLocales } from "./learning-languages";

test("every interface language has its learning language, and back", () => {
  for (const language of supportedLanguages) {
    const code = learningLanguageForLocale(language);
    expect(code && learningLanguageUiLocales[code]).toBe(language);
  }
  expect(learningLanguageForLocale("zh-Hans")).toBe("zh-Hans");
  // Only exact codes match: neither a shortened tag, another region nor other letter case is
  // accepted.
  for (const unknown of ["zh", "zh-TW", "EN", ""]) expect(learningLanguageForLocale(unknown)).toBeUndefined();
});
