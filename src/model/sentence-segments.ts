import { segmentsOf } from "./text-segments";

type Segment = { segment: string; index: number };

// An end: its marks, closing marks behind them, the space after it. Or a line break, which always ends a sentence.
const possibleEnd =
  /([.!?。！？｡．।]+)["'()[\]{}«»‘’“”‹›〈〉《》「」『』【】〔〕（）]*[^\S\r\n\u2028\u2029]*(?:\r\n|[\r\n\u2028\u2029])?|\r\n|[\r\n\u2028\u2029]/g;
const lineBreak = /[\r\n\u2028\u2029]$/;
const continues = /^[,:;\-–—、，：；.!?。！？]/;
const startsSmall = /^[^\p{L}.!?。！？\r\n\u2028\u2029]*\p{Ll}/u;

function sentenceGoesOn(end: string, marks: string, rest: string) {
  if (lineBreak.test(end)) return false;
  if (continues.test(rest)) return true;
  if (!marks.endsWith(".")) return false;
  // "3.5" and "e.g" on the one hand, "etc. and" on the other.
  return (end === marks && /^[\p{L}\p{N}]/u.test(rest)) || startsSmall.test(rest);
}

/** The rules of the Unicode sentence boundaries that matter for written English and Chinese. */
export function plainSentenceSegments(text: string): Segment[] {
  const segments: Segment[] = [];
  let start = 0;
  for (const { 0: end, 1: marks = "", index } of text.matchAll(possibleEnd)) {
    const next = index + end.length;
    if (next < text.length && sentenceGoesOn(end, marks, text.slice(next, next + 200))) continue;
    segments.push({ segment: text.slice(start, next), index: start });
    start = next;
  }
  if (start < text.length) segments.push({ segment: text.slice(start), index: start });
  return segments;
}

/** Slices that cover the text. The phone's runtime has no segmenter of its own. */
export const sentenceSegments = (text: string, locale: string): Iterable<Segment> =>
  typeof Intl.Segmenter === "function"
    ? segmentsOf(new Intl.Segmenter(locale, { granularity: "sentence" }), text)
    : plainSentenceSegments(text);
