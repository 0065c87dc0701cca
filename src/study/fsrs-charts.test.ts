/*
 * Pins the arithmetic behind the two memory charts: when the goal line shows, and where dots and
 * lines fall.
 */
import { dueScale, retentionPoints } from "./fsrs-charts";

// The goal shows up to 1.2 times the tallest bar: 50 exceeds 1.2 × 30 = 36 and is hidden, but is
// within 1.2 × 45 = 54. With nothing due the top stays 1, so a bar's share of it never divides by
// zero.
test.each([
  ["a far goal would flatten the bars", 50, [30, 2], { showGoal: false, top: 30 }],
  ["a near goal is drawn above them", 50, [45], { showGoal: true, top: 50 }],
  ["no goal", 0, [4], { showGoal: false, top: 4 }],
  ["nothing due", 20, [0, 0], { showGoal: false, top: 1 }],
])("%s", (_name, dailyReviewCards, counts, expected) => {
  expect(dueScale({ due: counts.map((count) => ({ count })), dailyReviewCards })).toEqual(expected);
});

test("a week without a rate leaves a gap in the line", () => {
  const gap = retentionPoints([{ rate: 0.9 }, { rate: null }, { rate: 1 }]);
  // The null week keeps its place on the axis: the third of three weeks lands at 10 + 2/2 × 280 =
  // 290, not in the middle.
  expect(gap.dots.map(({ x, y }) => [x, Math.round(y)])).toEqual([
    [10, 29],
    [290, 20],
  ]);
  // Both neighbouring pairs include the null week, so neither gives a line.
  expect(gap.lines).toEqual([]);
  // A single week would divide by zero weeks of distance; the divisor is held at 1 or more, which
  // puts the dot at the left edge, with y = 110 - 0.5 × 90 = 65.
  expect(retentionPoints([{ rate: 0.5 }]).dots).toEqual([{ x: 10, y: 65 }]);
  expect(retentionPoints([{ rate: 0.5 }, { rate: 0.6 }]).lines).toHaveLength(1);
});
