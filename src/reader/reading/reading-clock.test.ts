/*
 * Drives the clock and both word counters by hand, one call for each second, with no real timers.
 * The expected 6, 7, 7 are the whole words gained at 400 a minute: 6.67, 13.33 and 20 in total.
 */
import { KeyedWords, PageWords, ReadingClock } from "./reading-clock";

// The tick at exactly 60,000 ms still counts, the ten after it do not. The touch at 71,000 ms
// starts a new minute.
test("seconds stop counting a minute after the last touch", () => {
  let now = 0;
  const counted: object[] = [];
  const clock = new ReadingClock({ add: (activity) => counted.push(activity) }, new PageWords(), () => now);
  for (now = 1_000; now <= 70_000; now += 1_000) clock.tick();
  expect(counted).toHaveLength(60);
  clock.touch();
  clock.tick();
  expect(counted).toHaveLength(61);
});

const nextSeconds = (words: { nextSecond: () => number }, seconds: number) =>
  Array.from({ length: seconds }, () => words.nextSecond());
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

test("a page is credited at reading speed and once, the same page of another section anew", () => {
  const words = new PageWords();
  expect(words.nextSecond()).toBe(0);
  words.open("one:page:0", () => 120);
  expect(nextSeconds(words, 3)).toEqual([6, 7, 7]);
  expect(sum(nextSeconds(words, 60))).toBe(100);
  words.open("two:page:0", () => 1_000);
  expect(sum(nextSeconds(words, 60))).toBe(400);
  // Reopening a page keeps its old count, and all 120 words were credited before.
  words.open("one:page:0", () => 120);
  expect(words.nextSecond()).toBe(0);
});

test("named words are credited at reading speed and once", () => {
  const words = new KeyedWords();
  const keys = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, index) => `w${from + index}`);
  words.show(keys(0, 30));
  expect(nextSeconds(words, 3)).toEqual([6, 7, 7]);
  words.show(keys(0, 22));
  // Two are left, and what the second had room for beside them is lost.
  expect(nextSeconds(words, 2)).toEqual([2, 0]);
  // Had the unused room of the last two seconds been kept, about 18 words would be credited here.
  words.show(keys(20, 60));
  expect(words.nextSecond()).toBeLessThanOrEqual(7);
});
