// Apart from the other helpers of a text's words: the page that draws a book carries this one, too.

import { wholeSentences } from "@/model/sentence-spans";

const escapePattern = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");

/** “Really?” she asked. The sentence goes on, which small letters alone do not tell: verses begin with them, too. */
const quotedEnd = /[?!](?=["'”’)\]]+ +\p{Ll})/gu;

/** At most about a thousand characters, which is what a meaning can be asked for. */
function around(sentence: string, position: number) {
  if (sentence.length <= 1000) return sentence;
  const start = Math.max(0, position - 400);
  return sentence.slice(start, position + 600).trim();
}

/** The sentence of the text that holds the word: at `position`, or else where the whole word first stands. */
export function wordContext(text: string, word: string, position?: number) {
  const whole = new RegExp(`(?<![\\p{L}\\p{N}])${escapePattern(word)}(?![\\p{L}\\p{N}])`, "iu");
  // The lines of a book's file end amid sentences.
  const running = text.replace(/\s/g, " ");
  const at = position ?? whole.exec(running)?.index ?? 0;
  const sentences = wholeSentences(running.replace(quotedEnd, ","));
  const { start, end } = sentences.find((range) => range.end > at) ?? { start: 0, end: 0 };
  return around(running.slice(start, end), at - start).replace(/ +/g, " ");
}
