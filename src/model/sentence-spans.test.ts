/*
 * Pins down where a text is cut into sentences and how a selection widens to them. The same sample
 * texts also compare the hand-written segmenter with the built-in one, before abbreviations are
 * rejoined or semicolons cut.
 */
import { plainSentenceSegments } from "./sentence-segments";
import { sentenceBoundsForSelection, splitSentenceSpans } from "./sentence-spans";

/**
 * Segmentation alone breaks behind "Fig. ", "J. " and "U.S. ". The pieces are rejoined after
 * "Fig." or "no." only before a digit, and after initials unless a word such as "The" follows, so
 * "Say no. Five more." stays two sentences.
 */
const cases: [string, string[]][] = [
  ["  Hello. ", ["Hello."]],
  [" \n ", []],
  ["I met Dr. Smith today. He waved.", ["I met Dr. Smith today.", "He waved."]],
  ["See Fig. 3 for details. Say no. Five more.", ["See Fig. 3 for details.", "Say no.", "Five more."]],
  ["It was J. Smith who won.", ["It was J. Smith who won."]],
  ["It happened in the U.S. The next day it rained.", ["It happened in the U.S.", "The next day it rained."]],
  ["She moved to the U.S. “The end,” he said.", ["She moved to the U.S.", "“The end,” he said."]],
  ["First part; second part.", ["First part;", "second part."]],
  ["He said “wait;” then left;", ["He said “wait;”", "then left;"]],
  ["甲；乙。丙！", ["甲；", "乙。", "丙！"]],
  [
    "“Really?” she asked. It cost 3.50 pounds… no more!",
    ["“Really?”", "she asked.", "It cost 3.50 pounds… no more!"],
  ],
  ["One line\nand another", ["One line", "and another"]],
];

test.each(cases)("%j", (text, sentences) => {
  const spans = splitSentenceSpans(text);
  expect(spans.map((span) => span.text)).toEqual(sentences);
  // Offsets must point into the untrimmed text, leading blanks included.
  for (const span of spans) expect(text.slice(span.startOffset, span.endOffset)).toBe(span.text);
});

test("a runtime without a segmenter finds the same sentences", () => {
  const prose = cases.map(([text]) => text).join(" ");
  // Built-in segments carry further properties, so only the two shared fields are compared.
  const known = [...new Intl.Segmenter("en", { granularity: "sentence" }).segment(prose)];
  expect(plainSentenceSegments(prose)).toEqual(known.map(({ segment, index }) => ({ segment, index })));
});

test("a selection grows to the sentences it touches", () => {
  const text = "One two. Three four. Five.";
  expect(sentenceBoundsForSelection(text, 4, 6)).toEqual({ start: 0, end: 8 });
  expect(sentenceBoundsForSelection(text, 4, 12)).toEqual({ start: 0, end: 20 });
  // Offset 8 is just the space between two sentences.
  expect(sentenceBoundsForSelection(text, 8, 9)).toBeNull();
  expect(sentenceBoundsForSelection(text, 5, 99)).toBeNull();
});
