import type { EbookCanonicalChapter } from "@/reader/records/ebook-records";
import { localEbookParts } from "./ebook-cfi";
import { EbookCfiIndex } from "./ebook-cfi-index";
import { type EbookSource, parseEbookSource } from "./ebook-source";
import { atOnce, type Steps } from "./work-pace";

/** Where a sentence stands in the text of its document. */
export class EbookCuePlace {
  constructor(
    readonly start: number,
    readonly end: number,
    /** For each character of the sentence the one of the document that it was made from; none when they are equal. */
    private readonly characters?: readonly number[],
  ) {}

  /** The character of the document that this one of the sentence was made from. */
  inDocument(index: number) {
    return this.characters ? (this.characters[index] as number) : this.start + index;
  }

  /** For white space that the sentence leaves out, the character before it, if there is one. */
  inSentence(character: number) {
    if (!this.characters) return character - this.start;
    return Math.max(
      0,
      this.characters.findLastIndex((at) => at <= character),
    );
  }
}

export type EbookChapterSource = {
  chapter: EbookCanonicalChapter;
  source: EbookSource;
  index: EbookCfiIndex;
  /** One for each sentence; null when the document no longer holds it. */
  places: (EbookCuePlace | null)[];
};

const isUncertain = (text: string, at: number) => /[\s\u00AD]/.test(text.charAt(at));

/**
 * White space is not compared: where a line break separates two words, a sentence has a space or, in older books, none.
 * Nor are soft hyphens, which a sentence is shown without.
 */
function matchCharacters(document: string, start: number, end: number, text: string) {
  const characters: number[] = [];
  let at = start;
  for (let index = 0; index < text.length; index++) {
    characters[index] = at;
    if (isUncertain(text, index)) continue;
    while (at < end && isUncertain(document, at)) at++;
    if (at >= end || document.charCodeAt(at) !== text.charCodeAt(index)) return null;
    characters[index] = at++;
  }
  return characters;
}

/**
 * A sentence is found by its own range. Looking for its text would find an equal one before it, such as a word that
 * also stands in a code listing, and lose all that follow.
 */
function placeOf(source: EbookSource, index: EbookCfiIndex, rangeCfi: string, base: string, text: string) {
  const range = localEbookParts(rangeCfi, base);
  const [from, to] = [index.boundary(range.start), index.boundary(range.end)];
  if (!from || !to) return null;
  const start = from.node.start + from.offset;
  const end = to.node.start + to.offset;
  // Most sentences stand in the document as they are.
  if (end - start === text.length && source.text.startsWith(text, start))
    return new EbookCuePlace(start, end);
  const characters = matchCharacters(source.text, start, end, text);
  return characters && new EbookCuePlace(start, end, characters);
}

export function* ebookChapterSource(chapter: EbookCanonicalChapter): Steps<EbookChapterSource> {
  const source = yield* parseEbookSource(chapter.xhtml);
  const index = new EbookCfiIndex(source, chapter.cfiBase);
  const places: EbookChapterSource["places"] = [];
  for (const { rangeCfi, text } of chapter.cues) {
    places.push(placeOf(source, index, rangeCfi, chapter.cfiBase, text));
    yield;
  }
  return { chapter, source, index, places };
}

export const readEbookChapterSource = (chapter: EbookCanonicalChapter) => atOnce(ebookChapterSource(chapter));

/** All places, or an error for a chapter whose document and sentences don't belong together. */
export function requireCuePlaces({ places }: EbookChapterSource, failure: string) {
  if (places.includes(null)) throw new Error(failure);
  return places as EbookCuePlace[];
}
