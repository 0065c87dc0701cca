/*
 * Covers both steps of reading a part of speech: turning a dictionary's spelling into full names,
 * and shortening those to labels with or without qualifiers.
 */
import { displayDictionaryPartOfSpeech, normalizeDictionaryPartOfSpeech } from "./part-of-speech";

test.each([
  ["N.", "noun"],
  ["名詞", "noun"],
  ["verb [transitive]", "transitive verb"],
  ["N–COUNT", "countable noun"],
  ["vt / vi", "intransitive verb, transitive verb"],
  ["noun, gerund", "noun, gerund"],
  ["  ", ""],
  [null, ""],
])("reads %j as %j", (text, expected) => {
  expect(normalizeDictionaryPartOfSpeech(text)).toBe(expected);
});

test("leaves out what it does not know when asked to", () => {
  expect(normalizeDictionaryPartOfSpeech("noun, gerund", { knownOnly: true })).toBe("");
});

// "noun/gerund" stays whole: gerund is unknown, so the text comes back unchanged, and a slash
// without blanks around it doesn't divide labels.
test.each([
  ["vt / vi", "v.", "v. [I] / v. [T]"],
  ["noun, gerund", "gerund / n.", "gerund / n."],
  ["noun/gerund", "noun/gerund", "noun/gerund"],
  ["countable or uncountable noun", "n.", "n. [C/U]"],
])("shows %j as %j, and with qualifiers as %j", (text, short, qualified) => {
  expect(displayDictionaryPartOfSpeech(text)).toBe(short);
  expect(displayDictionaryPartOfSpeech(text, { qualifiers: true })).toBe(qualified);
});
