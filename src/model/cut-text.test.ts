import { cutText } from "./cut-text";

test.each([
  ["a🌊b", 4, "a🌊b"],
  ["a🌊b", 3, "a🌊"],
  ["a🌊b", 2, "a"],
  // Half a character that was there before is not ours to remove.
  ["a\ud83c", 2, "a\ud83c"],
])("%j cut to %d units is %j", (text, length, cut) => expect(cutText(text, length)).toBe(cut));
