import { chapterFinder } from "../records/ebook-toc";
import type { OriginalEbookManifest } from "../records/original-book";

/** The book's table of contents; one that has none lists its chapters. */
export function contentsOf(
  { toc, chapters }: Pick<OriginalEbookManifest, "toc" | "chapters">,
  nameChapter: (number: number) => string,
) {
  const entries = toc?.entries.length
    ? toc.entries
    : chapters.map(({ spineIndex, spineHref }) => ({
        label: nameChapter(spineIndex + 1),
        depth: 0,
        href: encodeURI(spineHref),
      }));
  const chapterOf = chapterFinder(chapters);
  return entries.map(({ label, depth, href }, index) => ({
    id: String(index),
    title: label,
    depth,
    href,
    disabled: href === null,
    chapter: chapterOf(href),
  }));
}

/**
 * The entry that the reader is in, or -1. Chapters without one belong to the entry before them. Of several that lead
 * into the same chapter it is the first: how far the others reach is not known.
 */
export function currentEntry(entries: { chapter?: number }[], chapter = -1) {
  const begun = entries.flatMap((entry) => entry.chapter ?? []).filter((start) => start <= chapter);
  const latest = Math.max(...begun);
  return entries.findIndex((entry) => entry.chapter === latest);
}
