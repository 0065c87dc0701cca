// Apart from the other helpers of a text's words: the page that draws a book carries this one, too.

const escapePattern = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");

/** At most about a thousand characters, which is what a meaning can be asked for. */
function around(sentence: string, position: number) {
  if (sentence.length <= 1000) return sentence;
  const start = Math.max(0, position - 400);
  return sentence.slice(start, position + 600).trim();
}

/** The sentence of the text that holds the word: at `position`, or else where the whole word first stands. */
export function wordContext(text: string, word: string, position?: number) {
  const whole = new RegExp(`(?<![\\p{L}\\p{N}])${escapePattern(word)}(?![\\p{L}\\p{N}])`, "iu");
  const at = position ?? whole.exec(text)?.index ?? 0;
  const end = /[.!?](?=\s)/g;
  end.lastIndex = at;
  const stop = end.exec(text);
  const before =
    text
      .slice(0, at)
      .split(/(?<=[.!?])\s+/)
      .at(-1) ?? "";
  const start = at - before.length;
  const sentence = text.slice(start, stop ? stop.index + 1 : undefined);
  return around(sentence, at - start)
    .replace(/\s+/g, " ")
    .trim();
}
