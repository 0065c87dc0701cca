/*
 * Feeds the mappers incomplete and malformed replies to show which gaps get a default and which
 * fail the reply. Plain figures are read leniently, mastery counts strictly.
 */
import { estimateReviewMinutes, mapLearningCalendar, mapMobileStatistics } from "./study-records";

const counts = (...rows: [string, unknown][]) =>
  rows.map(([learningStatus, total]) => ({ learningStatus, total }));

test("missing figures read as 0", () => {
  // The text "7" and NaN both read as 0, and the null row stays as an empty one. Of the two
  // "mastered" rows the later wins: 4, not 5.
  const statistics = mapMobileStatistics({
    summary: { due: 3, added: "7" },
    trend: [{ bucket: "2026-03", words: 2, total: Number.NaN }, null],
    vocabularyStatusCounts: counts(["mastered", 1], ["mastered", 4]),
    sentenceStatusCounts: [],
  });
  expect(statistics).toMatchObject({
    summary: { due: 3, added: 0, listeningSeconds: 0 },
    trend: [
      { bucket: "2026-03", sentences: 0, total: 0, words: 2 },
      { bucket: "", sentences: 0, total: 0, words: 0 },
    ],
    consumptionTrend: [],
    vocabularyStatusCounts: [0, 0, 4],
    sentenceStatusCounts: [0, 0, 0],
  });
  // `toEqual` passes over `totalLearnedDays`, which is undefined here and not 0.
  expect(mapLearningCalendar({ learnedDates: ["2026-03-07", 8] })).toEqual({
    learnedDates: ["2026-03-07"],
    currentStreak: 0,
    recentLearnedDates: [],
  });
});

// In turn: no list, a negative total, an unknown status, a total written as text, and a row that
// is null.
test.each([[undefined], [counts(["new", -1])], [counts(["lost", 1])], [counts(["new", "2"])], [[null]]])(
  "mastery counts of %j fail the whole reply",
  (vocabularyStatusCounts) => {
    expect(() => mapMobileStatistics({ vocabularyStatusCounts, sentenceStatusCounts: [] })).toThrow(
      "Invalid mastery statistics",
    );
  },
);

test("two cards take a minute", () => {
  expect([0, 1, 2, 3].map(estimateReviewMinutes)).toEqual([0, 1, 1, 2]);
});
