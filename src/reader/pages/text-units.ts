import type { TextRange } from "@/model/sentence-spans";

/** How much room a text has used after a line break, given what it had used before. */
export type LineBreakCost = (units: number) => number;

const plainLineBreak: LineBreakCost = (units) => units + 1;

/** A line break leaves the rest of its line empty. */
export const fillLine =
  (lineCapacity: number): LineBreakCost =>
  (units) =>
    (Math.floor(units / lineCapacity) + 1) * lineCapacity;

/** As wide as a whole square: one unit. */
const wideCharacter = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
const whiteSpace = /\s/;
const phraseMark = /[\s,.!?;:，。！？；、]/;

/** Most texts are ASCII, and a phone takes long to ask a pattern about each of their characters. */
const ascii = Array.from({ length: 128 }, (_, code) => String.fromCharCode(code));
const asciiUnits = ascii.map((character) => {
  if (whiteSpace.test(character)) return 0.3;
  if (/[A-Z0-9]/.test(character)) return 0.62;
  return /[a-z]/.test(character) ? 0.52 : 0.42;
});
const asciiPhraseMarks = ascii.map((character) => phraseMark.test(character));
const lineFeed = 10;

/** The room a character needs; a line break's depends on where it stands. */
export function characterUnits(character: string) {
  const code = character.charCodeAt(0);
  if (code < 128) return asciiUnits[code] as number;
  if (whiteSpace.test(character)) return 0.3;
  return wideCharacter.test(character) ? 1 : 0.42;
}

const endsWideWord = /[\s\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}—、。，！？；：]/u;

/** Whether a line may be broken after the character. */
export const endsWord = (character: string) =>
  character.charCodeAt(0) < 128
    ? character === "-" || whiteSpace.test(character)
    : endsWideWord.test(character);

export function estimateTextUnits(text: string, lineBreak = plainLineBreak) {
  let units = 0;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    if (code === lineFeed) units = lineBreak(units);
    else if (code < 128) units += asciiUnits[code] as number;
    else {
      const character = String.fromCodePoint(text.codePointAt(index) as number);
      units += characterUnits(character);
      index += character.length - 1;
    }
  }
  return units;
}

const isSecondHalf = (text: string, index: number) =>
  /[\uDC00-\uDFFF]/.test(text.charAt(index)) && /[\uD800-\uDBFF]/.test(text.charAt(index - 1));

type SplitOptions = {
  lineBreak: LineBreakCost;
  /** The text behind so many pieces is not read. */
  most?: number;
  /** Program text is cut between its lines, whose beginnings stay where they stand. */
  isProgram?: boolean;
};

/**
 * Cuts a text into pieces that need at most `limit` units each, after a phrase where one ends late enough. The pieces
 * are ranges without the white space around them, and leave out nothing else.
 */
export function splitTextByUnits(
  text: string,
  limit: number,
  { lineBreak, most = Number.POSITIVE_INFINITY, isProgram = false }: SplitOptions,
): TextRange[] {
  const pieces: TextRange[] = [];
  const skipSpace = (index: number) => {
    let next = index;
    let lineStart = index;
    while (next < text.length && whiteSpace.test(text.charAt(next))) {
      next++;
      if (text.charCodeAt(next - 1) === lineFeed) lineStart = next;
    }
    return isProgram && next < text.length ? lineStart : next;
  };
  let start = skipSpace(0);
  while (start < text.length && pieces.length < most) {
    let units = 0;
    let phraseEnd = start;
    let lineEnd = start;
    let end = start;
    for (; end < text.length; end++) {
      const code = text.charCodeAt(end);
      if (code === lineFeed) {
        units = lineBreak(units);
        lineEnd = end;
      } else units += code < 128 ? (asciiUnits[code] as number) : characterUnits(text.charAt(end));
      if (units > limit && end > start) break;
      if (code < 128 ? asciiPhraseMarks[code] : phraseMark.test(text.charAt(end))) phraseEnd = end + 1;
    }
    if (end < text.length) {
      if (isProgram && lineEnd > start) end = lineEnd;
      else if (phraseEnd - start > 0.55 * limit) end = phraseEnd;
      // Never through the middle of a character, unless it is all that there is room for.
      else if (isSecondHalf(text, end)) end += end - 1 > start ? -1 : 1;
    }
    let last = end;
    while (last > start && whiteSpace.test(text.charAt(last - 1))) last--;
    if (last > start) pieces.push({ start, end: last });
    start = skipSpace(end);
  }
  return pieces;
}
