/** The highest reading speed, in words per minute, for which words are credited. */
export const maximumCreditedReadingWpm = 400;

// Scripts written without spaces between words count by the character. An apostrophe goes on with a word but opens
// none: "don’t" is one word, and so is "’tis".
// Its code stands for it here: the bundler leaves raw texts as they are, and with one such character in it a browser
// keeps the whole script in twice the memory and starts later.
const character = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]`;
export const learningWord = new RegExp(
  String.raw`${character}|(?!${character})[\p{L}\p{N}](?:(?!${character})[\p{L}\p{N}'\u2019])*`,
  "gu",
);

export function countLearningWords(text: string) {
  return text.normalize("NFKC").match(learningWord)?.length ?? 0;
}

/** The words of a text that may be credited after so many seconds of reading it. */
export const creditedReadingWords = (words: number, seconds: number) =>
  Math.max(0, Math.floor(Math.min(words, (seconds * maximumCreditedReadingWpm) / 60)));
