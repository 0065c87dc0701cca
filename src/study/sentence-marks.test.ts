/*
 * Checks which words get marked, by joining the parts again with each marked one in square
 * brackets.
 */
import { sentenceParts } from "./sentence-marks";

// A letter or digit right beside a match, as in "apples" or "苹果汁", keeps it plain.
test.each([
  ["apples, an Apple and (apple)", "apple", "apples, an [Apple] and ([apple])"],
  ["the {{second}} apple", "apple", "the [second] apple"],
  ["{{one}}{{two}} {{}}", "", "[one][two] {{}}"],
  ["At 9 a.m., not at 9 arm.", "a.m.", "At 9 [a.m.], not at 9 arm."],
  ["我喜欢苹果汁", "苹果", "我喜欢苹果汁"],
  ["Éclair? An éclair!", " éclair ", "[Éclair]? An [éclair]!"],
  ["plain", "", "plain"],
])("%j with %j", (sentence, word, marked) => {
  const text = sentenceParts(sentence, word).map((part) => (part.marked ? `[${part.text}]` : part.text));
  expect(text.join("")).toBe(marked);
});
