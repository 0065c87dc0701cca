/*
 * Checks the small rules behind the notes list and the wordbooks: which filters a request carries,
 * how stored text is cleaned, how progress is counted, and which names and books a site shows. The
 * functions get literal input and share no state, so the tests can run in any order. Much of the
 * input is deliberately malformed, because stored or received data must not break a screen.
 */
import { notebookFilters } from "@/model/notebook-filters";
import {
  firstWordCandidate,
  joinDefinition,
  normalizeStoredLineBreaks,
  stripLearningMarkup,
} from "@/model/stored-text";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import {
  normalizeNewWordBatchOptions,
  statusCountForLevels,
  wordbookProgressPercent,
} from "@/model/wordbook-progress";
import { wordbookVisibleOnSite } from "@/model/wordbooks";

test("a notes request names only what narrows the list", () => {
  // The repeated "new" collapses and the rest is sorted alphabetically, so "learning" comes first.
  const choices = { learningStatuses: ["new", "learning", "new"], reviewDue: false, type: "phrase" } as const;
  expect(notebookFilters("vocabulary", " run ", choices)).toEqual({
    learningStatuses: ["learning", "new"],
    type: "phrase",
    word: "run",
  });
  // Sentences have no word type, so "phrase" is dropped and the search travels as `text` instead
  // of `word`.
  expect(notebookFilters("sentence", " run ", choices)).toEqual({
    learningStatuses: ["learning", "new"],
    text: "run",
  });
  expect(notebookFilters("sentence", " ", { learningStatuses: [], reviewDue: false })).toEqual({});
  // The cast gets an unknown status past the type checker, so that the check at run time is
  // reached.
  const unknown = { learningStatuses: ["forgotten"], reviewDue: true } as never;
  expect(() => notebookFilters("sentence", "", unknown)).toThrow("Invalid mastery filter");
});

// Apostrophes and hyphens count inside a word but not at its edge; "é" ends a word, and digits
// alone give none.
test.each([
  ["  'Hello there", "Hello"],
  ["well-known fact", "well-known"],
  ["dogs' home", "dogs"],
  ["I’m", "I’m"],
  ["café", "caf"],
  ["你好 123", null],
])("the word to save out of %j is %j", (text, word) => {
  expect(firstWordCandidate(text)).toBe(word);
});

test("stored texts lose their markup and get real line breaks", () => {
  expect(stripLearningMarkup("She {{ runs }} {{}} fast")).toBe("She runs {{}} fast");
  // Here "\\n" is a backslash and the letter n, unlike the real breaks after it; empty lines add
  // no separator.
  expect(joinDefinition("n. boat\\n\r\nv. carry\n", "；")).toBe("n. boat；v. carry");
  expect(normalizeStoredLineBreaks("a\\r\\nb\\nc\\rd\r\ne\rf")).toBe("a\nb\nc\nd\ne\nf");
});

test("settings offer only batch sizes that exist", () => {
  expect(normalizeNewWordBatchOptions([50, 15, 10])).toEqual([50, 10]);
  // With no usable size left, or no list at all, the full set is offered.
  for (const none of [[15], [], "10"]) expect(normalizeNewWordBatchOptions(none)).toEqual([10, 20, 30, 50]);
});

test("progress counts started and mastered words, whatever stands between the counts", () => {
  const statusCounts = [{ learningStatus: "learning", total: 1 }, null, { learningStatus: "mastered" }];
  expect(statusCountForLevels(statusCounts, ["learning", "new"])).toBe(1);
  // One started word gives 1/3 = 33 and 1/8 = 12.5, rounded to 13; a zero or absent total gives 0
  // instead of a division by zero.
  expect([3, 8, 0, undefined].map((total) => wordbookProgressPercent({ statusCounts, total }))).toEqual([
    33, 13, 0, 0,
  ]);
});

test("wordbooks have names of their own in four languages, and China's exams stay on its site", () => {
  expect(localizedWordbookCopy("zk", "ja-JP")?.label).toBe("中考（中国の高校入試）");
  expect(localizedWordbookCopy("cefr-b1", "zh-CN")).toBeUndefined();
  // Plain objects inherit a `constructor` property, so a bare lookup by key would find something
  // here.
  expect(localizedWordbookCopy("constructor", "ko")).toBeUndefined();
  expect(["tem4", "ielts"].map((key) => wordbookVisibleOnSite(key, "global"))).toEqual([false, true]);
  expect(wordbookVisibleOnSite("tem4", "cn")).toBe(true);
});
