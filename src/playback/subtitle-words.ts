import { splitTextIntoWords } from "@/model/phrase-matching";

export type SubtitlePart = { text: string; start: number; end: number; isWord: boolean };

// Accents may be characters of their own. Ranges, since a phone is slow to ask for a character's script.
const letter = String.raw`A-Za-z\u00C0-\u00D6\u00D8-\u00F6\u00F8-\u024F\u0300-\u036F`;
const word = new RegExp(
  String.raw`((?<![${letter}\d])[${letter}][${letter}\d]*(?:['\u2019-][${letter}\d]+)*)`,
);

/**
 * A line cut into words, as a reader takes them, and what stands between them: "don’t" and "café" are words, and the
 * dash or the quotation mark before a word is no part of it. Phrases are matched by the server's own parts.
 */
export function subtitleParts(line: string): SubtitlePart[] {
  let end = 0;
  return line.split(word).flatMap((piece, index) => {
    const isWord = index % 2 === 1;
    return (isWord ? [piece] : splitTextIntoWords(piece)).map((text) => {
      const start = end;
      end += text.length;
      return { text, start, end, isWord };
    });
  });
}

/** The same for every way of writing a word; the dictionary's own words have the plain apostrophe. */
export const wordKey = (text: string) => text.toLowerCase().replaceAll("’", "'");
