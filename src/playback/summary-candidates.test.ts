/*
 * Checks which words and phrases of two subtitle lines are offered, and how a long list is marked
 * in chunks. Each collecting case gives a wordbook, detected phrases and saved levels, and
 * compares the offers, in order, as short strings. The marking test runs on made-up candidates
 * with a mock that records each call and fails once.
 */
import type { DetectedPhrase } from "@/model/phrase-matching";
import {
  collectSummaryCandidates,
  masterSummaryCandidates,
  type SummaryCandidate,
} from "./summary-candidates";

const later = "The tide turns, and Clouds break up over the pier.";
const earlier = "By six o’clock the clouds turn into rain.";
/**
 * Listed latest first, so the expected order depends on sorting by start time. The word "clouds"
 * stands in both lines and has to come from the one at 5 seconds.
 */
const subtitles = [
  { text: later, startTime: 20, endTime: 24 },
  { text: earlier, startTime: 5, endTime: 9 },
];
/**
 * `text` has to stand in the later line exactly as written, since its offsets come from `indexOf`.
 */
const found = (text: string): DetectedPhrase => ({
  id: `occ ${text}`,
  sentence: later,
  subtitleStartTime: 20,
  subtitleEndTime: 24,
  start: later.indexOf(text),
  end: later.indexOf(text) + text.length,
  text,
});
const wordbook = (...words: string[]) =>
  words.map((normalizedWord) => ({ normalizedWord, entryId: `entry ${normalizedWord}` }));

type Case = { words?: string[]; phrases?: string[]; saved?: Record<string, string>; offered: string[] };

test.each<[string, Case]>([
  [
    "each word once, at its earliest line as it is written there",
    {
      words: ["clouds", "pier", "tide"],
      offered: ["5 entry clouds clouds", "20 entry tide tide", "20 entry pier pier"],
    },
  ],
  [
    "the phrases of a line after its words, those of the wordbook as its entries",
    {
      words: ["break up", "pier", "turn into"],
      phrases: ["break up", "tide turns"],
      offered: [
        "5 entry turn into turn into",
        "20 entry pier pier",
        "20 occ tide turns tide turns",
        "20 entry break up break up",
      ],
    },
  ],
  [
    "nothing that the learner has, however well they know it",
    {
      words: ["clouds", "pier", "turn into", "o'clock"],
      phrases: ["tide turns"],
      saved: { Clouds: "mastered", "o’clock": "new", "turn  into": "learning", "Tide turns": "mastered" },
      offered: ["20 entry pier pier"],
    },
  ],
  [
    "no phrase over one that is being learned",
    {
      phrases: ["break up over", "tide turns"],
      saved: { "clouds break up": "new" },
      offered: ["20 occ tide turns tide turns"],
    },
  ],
])("offers %s", (_name, { words = [], phrases = [], saved = {}, offered }) => {
  const candidates = collectSummaryCandidates({
    subtitles,
    words: wordbook(...words),
    phrases: phrases.map(found),
    wordLevels: new Map(Object.entries(saved)),
  });
  // Time, id and text in one string: "5 entry clouds clouds" is the line at 5 seconds, the id
  // "entry clouds" and the text "clouds".
  expect(
    candidates.map((one) =>
      [one.time, one.source === "wordbook" ? one.entryId : one.occurrenceId, one.text].join(" "),
    ),
  ).toEqual(offered);
});

test("all are mastered five hundred at a time, and a part that fails is told from the rest", async () => {
  // Every 41st candidate is an extracted one, which makes 30 of the 1230 and leaves 1200 for the
  // wordbook.
  const candidate = (index: number): SummaryCandidate => {
    const common = { key: `${index}`, text: "", kind: "word", sentence: "", time: 0 } as const;
    return index % 41 === 0
      ? { ...common, source: "extracted", occurrenceId: `occ${index}` }
      : { ...common, source: "wordbook", entryId: `entry${index}` };
  };
  const candidates = Array.from({ length: 1230 }, (_, index) => candidate(index));
  const sent: string[][] = [];
  const mark = async (ids: string[]) => {
    sent.push(ids);
    if (sent.length === 2) throw new Error("The connection was lost.");
    return { updatedCount: ids.length - 1, skippedCount: 1 };
  };
  const result = await masterSummaryCandidates(candidates, mark, mark);
  expect(sent.map(({ length }) => length)).toEqual([500, 500, 200, 30]);
  expect(new Set(sent.flat()).size).toBe(1230);
  // The chunks that succeed have 500, 200 and 30 ids, each with one skipped: 499 + 199 + 29 = 727.
  expect(result).toMatchObject({ updatedCount: 727, skippedCount: 3 });
  // The second chunk holds wordbook entries alone, and it has to come back whole and in order.
  expect(result.failed.map((one) => one.source === "wordbook" && one.entryId)).toEqual(sent[1]);
});
