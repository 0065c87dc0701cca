/*
 * Checks on short samples that `withoutMarks` takes the marks of Markdown away and keeps the
 * words, and that stars and underscores inside sums, words and names stay.
 */
import { withoutMarks } from "./message-text";

test.each([
  [
    "> There is only **one** bus.\n\n岛上只有*一辆*公交车。",
    "There is only one bus.\n\n岛上只有一辆公交车。",
  ],
  ["## Words\n- **harbour** /ˈhɑːbə/\n  - `quay`", "Words\nharbour /ˈhɑːbə/\nquay"],
  ["Try it:\n```ts\nlet bus = 1;\n```\nDone.", "Try it:\nlet bus = 1;\nDone."],
  ["It stands [in the text](/library/documents/doc_1) (twice).", "It stands in the text (twice)."],
  ["***Well*** - 2*3*4 is a*b, snake_case, 1. May", "Well - 2*3*4 is a*b, snake_case, 1. May"],
])("%j is kept in its own words", (markdown, words) => {
  expect(withoutMarks(markdown)).toBe(words);
});
