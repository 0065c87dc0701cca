import * as library from "foliate-js/epubcfi.js";
import { chapterCfiStart } from "@/reader/records/ebook-chapter-cfi";

export type { CfiPath, CfiPoint, CfiRange } from "foliate-js/epubcfi.js";

/** Positions in books as text. Places within a chapter are made by `EbookCfiIndex`. */
export const CFI = {
  parse: library.parse,
  collapse: library.collapse,
  compare: library.compare,
};

const isRange = (cfi: library.CfiPoint | library.CfiRange): cfi is library.CfiRange => "parent" in cfi;

/** Refuses what no book of ours can hold: a position names the chapter, then a place in it. */
export function validateEbookCfi(cfi: string) {
  const parsed = CFI.parse(cfi);
  for (const toEnd of [false, true]) {
    const paths = CFI.collapse(parsed, toEnd);
    if (paths.length !== 2 || paths.some((path) => path.length === 0)) {
      throw new Error("Expected package and chapter CFI paths");
    }
    for (const { index, offset } of paths.flat()) {
      if (!Number.isSafeInteger(index) || index < 1) throw new Error("Invalid CFI step");
      if (offset != null && (!Number.isSafeInteger(offset) || offset < 0))
        throw new Error("Invalid CFI offset");
    }
  }
}

/** The part of a position that lies within the chapter: its start, and its end if it is a range. */
export function localEbookParts(cfi: string, base: string) {
  const chapter = chapterCfiStart(base);
  const local = cfi.startsWith(chapter) && CFI.parse(`epubcfi(${cfi.slice(chapter.length)}`);
  if (!local || (isRange(local) ? local.parent : local).length !== 1) {
    throw new Error("CFI belongs to another spine item");
  }
  const path = (toEnd: boolean) => CFI.collapse(local, toEnd)[0] as library.CfiPath;
  return { start: path(false), end: path(true), isRange: isRange(local) };
}
