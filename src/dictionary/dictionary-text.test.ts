/*
 * Fixes three text rules by example: which spellings share a key, which signs a copied word sheds,
 * and which queries the AI dictionary may get. Each table pairs an input with its expected result.
 */
import { copiedWord, isAiDictionaryQuery, normalizeCorpusKey } from "./dictionary-text";

test.each([
  ["  Don’t   STOP ", "don't stop"],
  ["Straße", "strasse"],
  ["ˈwɔːtə", "wɔːtə"],
  ["mother\u2011in\u2011law", "mother-in-law"],
])("gives %j the key %j", (text, key) => {
  expect(normalizeCorpusKey(text)).toBe(key);
});

test.each([
  ["“tsunami,”", "tsunami"],
  ["-Rock 'n' roll.", "Rock 'n' roll"],
  ["-ness", "-ness"],
  ["(un-)", "un-"],
  ["C#.", "C#"],
  ["“a.m.,”", "a.m."],
  ["He left. She ran.", "He left. She ran"],
  ["?!", "?!"],
])("looks %j up as %j", (text, word) => {
  expect(copiedWord(text)).toBe(word);
});

// Nine words are the most allowed, and 121 letters are one over the limit. "a  b" passes because
// its blanks are made single before the test.
test.each([
  ["take off", true],
  ["mother-in-law", true],
  ["COVID-19", true],
  ["café", true],
  ["a  b", true],
  ["one two three four five six seven eight nine", true],
  ["one two three four five six seven eight nine ten", false],
  ["a".repeat(121), false],
  ["12 34", false],
  ["hello, world", false],
  ["word.", false],
  ["-word", false],
  ["你好", false],
])("may ask the AI dictionary for %j: %j", (text, expected) => {
  expect(isAiDictionaryQuery(text)).toBe(expected);
});
