import type { OriginalEbookManifest } from "../records/original-book";

/** The book's table of contents; one that has none lists its chapters. */
export function contentsOf(
  { toc, chapters }: OriginalEbookManifest,
  nameChapter: (number: number) => string,
) {
  const entries = toc?.entries.length
    ? toc.entries
    : chapters.map(({ spineIndex, spineHref }) => ({
        label: nameChapter(spineIndex + 1),
        depth: 0,
        href: spineHref,
      }));
  const indexes = new Map(chapters.map(({ spineIndex, spineHref }) => [spineHref, spineIndex]));
  return entries.map(({ label, depth, href }, index) => ({
    ...{ id: String(index), title: label, depth, href, disabled: href === null },
    chapter: href === null ? undefined : indexes.get(decodeURIComponent(href.split("#", 1)[0] ?? "")),
  }));
}
