/*
 * Checks the order of precedence: "de" chosen beats native "ja", native beats the interface, and
 * "fr-FR" alone ends at "en".
 */
import { chooseDictionaryLanguage } from "./dictionary-language";

test.each([
  ["de", "ja", "zh-CN", "de"],
  [undefined, "ja", "zh-CN", "ja"],
  [undefined, undefined, "zh-CN", "zh-Hans"],
  [undefined, undefined, "fr-FR", "en"],
] as const)("chosen %j, native %j, interface %j: meanings in %j", (chosen, native, locale, expected) => {
  expect(chooseDictionaryLanguage(chosen, native, locale)).toBe(expected);
});
