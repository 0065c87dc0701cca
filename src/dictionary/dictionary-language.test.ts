import { chooseDictionaryLanguage } from "./dictionary-language";

test.each([
  ["de", "ja", "zh-CN", "de"],
  ["fr", "ja", "zh-CN", "ja"],
  [null, undefined, "zh-CN", "zh-Hans"],
  [undefined, undefined, "fr-FR", "en"],
] as const)("stored %j, native %j, interface %j: meanings in %j", (stored, native, locale, expected) => {
  expect(chooseDictionaryLanguage(stored, native, locale)).toBe(expected);
});
