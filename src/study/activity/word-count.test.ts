/*
 * Checks word counts over several scripts and apostrophes, and the limit that reading time sets on
 * credited words.
 */
import { countLearningWords, creditedReadingWords } from "./word-count";

test.each([
  ["", 0],
  ["Hello, world!", 2],
  ["don’t stop", 2],
  ["rock ’n’ roll", 3],
  ["'tis dogs' toys", 3],
  ["3.14 e-mail snake_case", 6],
  ["We say 你好 today", 5],
  ["안녕하세요", 5],
  ["ひらがなカナ漢字", 8],
  ["Ｆｕｌｌ ｶﾅ", 3],
])("%j has %i words", (text, words) => expect(countLearningWords(text)).toBe(words));

// At 400 words per minute, 10 seconds allow 66.67 words, credited as 66.
test.each([
  [100, 10, 66],
  [50, 60, 50],
  [120.9, 30, 120],
  [-1, 60, 0],
  [50, -1, 0],
])("of %d words, %d seconds credit %d", (words, seconds, credited) =>
  expect(creditedReadingWords(words, seconds)).toBe(credited),
);
