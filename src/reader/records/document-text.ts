// Not run by the app: how the server cleans a document's text, and which place became which.

import { segmentsOf } from "@/model/text-segments";

/** A range of the raw text and the range that it became in the normalized one; both ends are exclusive. */
export type DocumentTextSpan = {
  rawStart: number;
  rawEnd: number;
  normalizedStart: number;
  normalizedEnd: number;
};

export type DocumentTextNormalization = { rawText: string; text: string; spans: DocumentTextSpan[] };

const whitespace = /^\s+$/;

/**
 * The visible text of a block as offsets count it: white space collapsed, each character in its composed form. The
 * spans lead from one text to the other; the phone's runtime has no `Intl.Segmenter`, so only the server may call this.
 */
export function createDocumentTextNormalization(rawText: string): DocumentTextNormalization {
  const spans: DocumentTextSpan[] = [];
  let text = "";
  let gapStart: number | undefined;
  const append = (piece: string, rawStart: number, rawEnd: number) => {
    spans.push({
      rawStart,
      rawEnd,
      normalizedStart: text.length,
      normalizedEnd: text.length + piece.length,
    });
    text += piece;
  };
  for (const { segment, index } of segmentsOf(new Intl.Segmenter(), rawText)) {
    if (whitespace.test(segment)) {
      if (text) gapStart ??= index;
      continue;
    }
    if (gapStart !== undefined) append(" ", gapStart, index);
    gapStart = undefined;
    append(segment.normalize("NFC"), index, index + segment.length);
  }
  return { rawText, text, spans };
}

export const normalizeDocumentText = (rawText: string) => createDocumentTextNormalization(rawText).text;

/** The first span that ends at or after the offset: of two spans that meet there, the earlier one. */
function firstSpanEndingAtOrAfter(
  spans: DocumentTextSpan[],
  offset: number,
  field: "rawEnd" | "normalizedEnd",
) {
  let low = 0;
  let high = spans.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((spans[middle]?.[field] ?? 0) < offset) low = middle + 1;
    else high = middle;
  }
  return spans[low];
}

const clamp = (offset: number, text: string) => Math.min(Math.max(offset, 0), text.length);

export function normalizedDocumentTextOffset(
  { rawText, spans }: DocumentTextNormalization,
  rawOffset: number,
) {
  const offset = clamp(rawOffset, rawText);
  if (offset <= (spans[0]?.rawStart ?? 0)) return 0;
  const span = firstSpanEndingAtOrAfter(spans, offset, "rawEnd");
  if (!span) return spans.at(-1)?.normalizedEnd ?? 0;
  const { rawStart, rawEnd, normalizedStart, normalizedEnd } = span;
  if (offset <= rawStart) return normalizedStart;
  if (offset === rawEnd || normalizedEnd - normalizedStart === 1) return normalizedEnd;
  const composed = rawText.slice(rawStart, offset).normalize("NFC").length;
  return Math.min(normalizedStart + composed, normalizedEnd);
}

/** Several places of the raw text can stand for one of the normalized text: `bias` chooses the first or the last. */
export function rawDocumentTextOffset(
  { rawText, text, spans }: DocumentTextNormalization,
  normalizedOffset: number,
  bias: "start" | "end" = "start",
) {
  const offset = clamp(normalizedOffset, text);
  const [first] = spans;
  if (!first) return 0;
  if (offset <= first.normalizedStart) return first.rawStart;
  const span = firstSpanEndingAtOrAfter(spans, offset, "normalizedEnd");
  if (!span) return spans.at(-1)?.rawEnd ?? 0;
  const { rawStart, rawEnd, normalizedStart, normalizedEnd } = span;
  if (offset <= normalizedStart) return rawStart;
  if (offset === normalizedEnd) return rawEnd;
  const within = offset - normalizedStart;
  if (rawEnd - rawStart === normalizedEnd - normalizedStart) return rawStart + within;
  const places = Array.from({ length: rawEnd - rawStart - 1 }, (_, step) => rawStart + step + 1).filter(
    (place) => rawText.slice(rawStart, place).normalize("NFC").length === within,
  );
  return (bias === "start" ? places[0] : places.at(-1)) ?? (bias === "start" ? rawStart : rawEnd);
}
