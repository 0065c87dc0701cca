import { sentenceSegments } from "./sentence-segments";

/** Offsets count UTF-16 code units, the end is exclusive. */
export type TextRange = { start: number; end: number };

/** A sentence without the white space around it. */
export type SentenceSpan = { text: string; startOffset: number; endOffset: number };

const abbreviations = new Set(["mr.", "mrs.", "ms.", "dr.", "prof.", "st.", "vs.", "e.g.", "i.e."]);
/** Words that begin a sentence even behind initials: "in the U.S. The next day". */
const sentenceStarts = new Set(
  "I You He She It We They The A An This That These Those Then Next However Meanwhile Today But".split(" "),
);
const firstWord = /^["'([‘“（]*([\p{L}\p{N}]*)/u;
const closingMarks = /["')\]}’”〉》」』】〕）]*/y;
const whitespace = /\s*/y;

/** Ends in a run of letters and full stops. Looked for backwards, since a pattern would try every start. */
function lastAbbreviation(text: string) {
  let start = text.length;
  while (start > 0 && /[A-Za-z.]/.test(text.charAt(start - 1))) start--;
  return /(?:[A-Za-z]+\.)+$/.exec(text.slice(start))?.[0];
}

function continuesSentence(previous: string, next: string) {
  const abbreviation = lastAbbreviation(previous);
  if (!abbreviation) return false;
  const lowerCase = abbreviation.toLowerCase();
  if (abbreviations.has(lowerCase)) return true;
  const word = firstWord.exec(next)?.[1] ?? "";
  if (lowerCase === "no." || lowerCase === "fig.") return /^[0-9]/.test(word);
  return /^(?:[A-Z]\.)+$/.test(abbreviation) && !sentenceStarts.has(word);
}

const endOf = (pattern: RegExp, text: string, from: number) => {
  pattern.lastIndex = from;
  return from + (pattern.exec(text)?.[0].length ?? 0);
};

/** Cuts a sentence behind each semicolon and the marks that close there. */
function splitAtSemicolons(text: string, { start, end }: TextRange) {
  const spans: SentenceSpan[] = [];
  let cursor = start;
  const add = (endOffset: number) =>
    spans.push({ text: text.slice(cursor, endOffset), startOffset: cursor, endOffset });
  for (const { index } of text.slice(start, end).matchAll(/[;；]/g)) {
    const cut = endOf(closingMarks, text, start + index + 1);
    if (cut <= cursor) continue;
    add(cut);
    cursor = endOf(whitespace, text, cut);
  }
  if (cursor < end) add(end);
  return spans;
}

export function wholeSentences(text: string, locale = "en") {
  const sentences: TextRange[] = [];
  for (const { segment, index } of sentenceSegments(text, locale || "en")) {
    const trimmed = segment.trim();
    if (!trimmed) continue;
    const start = index + segment.length - segment.trimStart().length;
    const end = start + trimmed.length;
    const last = sentences.at(-1);
    if (last && continuesSentence(text.slice(last.start, last.end), trimmed)) last.end = end;
    else sentences.push({ start, end });
  }
  return sentences;
}

export const splitSentenceSpans = (text: string, locale?: string): SentenceSpan[] =>
  wholeSentences(text, locale).flatMap((sentence) => splitAtSemicolons(text, sentence));

/** The selection widened to whole sentences, or null if it holds no text. */
export function sentenceBoundsForSelection(text: string, start: number, end: number) {
  if (start < 0 || end > text.length || end < start) return null;
  const selected = text.slice(start, end);
  const from = end - selected.trimStart().length;
  const to = start + selected.trimEnd().length;
  if (from >= to) return null;
  const touched = splitSentenceSpans(text).filter((span) => span.endOffset > from && span.startOffset < to);
  const [first, last] = [touched[0], touched.at(-1)];
  return first && last ? { start: first.startOffset, end: last.endOffset } : null;
}
