/*
 * Checks that a line is cut into its words, compared by key, without losing a character: the
 * joined parts give the line again, and each pair of offsets cuts out its own part.
 */
import { subtitleParts, wordKey } from "./subtitle-words";

test.each([
  ["-Hello, Sam. -I don’t know--really.", "hello sam i don't know really"],
  [
    "'Come in,' she said at the café, 'well-read Zoe\u0308.'",
    "come in she said at the café well-read zoe\u0308",
  ],
  ["The 1st of 24 students' MP3s 你好", "the of students mp3s"],
])("%j can be tapped word by word", (line, words) => {
  const parts = subtitleParts(line);
  const tapped = parts.filter(({ isWord }) => isWord).map(({ text }) => wordKey(text));
  expect(tapped.join(" ")).toBe(words);
  expect(parts.map(({ text }) => text).join("")).toBe(line);
  for (const { text, start, end } of parts) expect(line.slice(start, end)).toBe(text);
});
