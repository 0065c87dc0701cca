import type { EbookLocator } from "@/model/ebook-locator";
import type { ReaderPage } from "../pages/reader-pages";
import { chapterBodyCfi, isInChapter } from "../records/ebook-chapter-cfi";
import type { MobileReaderData } from "../records/reader-data";

type PlacedBook = Pick<
  MobileReaderData,
  "sections" | "ebookChapterIndex" | "ebookContentChecksum" | "ebookLocatorAt"
>;

/**
 * Where in the book a page begins: at its first character, or for a page with a picture alone at the sentence before
 * that. A chapter of mere pictures is a place as a whole: without one, the book would open at its cover the next time.
 */
export function ebookPageLocator(data: PlacedBook, page: ReaderPage): EbookLocator | undefined {
  const { ebookContentChecksum: contentChecksum, ebookChapterIndex, ebookLocatorAt, sections } = data;
  // A chapter without any page leaves that of the one before it.
  if (page.sectionIndex !== ebookChapterIndex) return undefined;
  const { ebookCues: cues = [], ebookImages: images = [], ebookCfiBase } = sections[page.sectionIndex] ?? {};
  const text = page.fragments.find((fragment) => fragment.text !== "");
  const picture = images[Number(page.blockId.split(":image:")[1])];
  const locator = text
    ? ebookLocatorAt?.(text.blockId, text.kind === "html" ? text.source.start : 0)
    : cues[Math.max(0, picture?.afterCueIndex ?? 0)]?.locator;
  if (locator || !contentChecksum || !ebookCfiBase) return locator;
  return { kind: "epub", contentChecksum, cfi: chapterBodyCfi(ebookCfiBase) };
}

/** Where the book was opened, on a page that may begin earlier; nothing for one opened at a chapter as a whole. */
export function ebookOpenedAt(
  { ebookInitialCueKey, ebookContentChecksum, resumeEbookLocator }: MobileReaderData,
  asked: EbookLocator | undefined,
) {
  if (!ebookInitialCueKey) return undefined;
  return asked?.contentChecksum === ebookContentChecksum ? asked : resumeEbookLocator;
}

/** The chapter that holds a place; -1 for a place in another version of the book. */
export const ebookChapterOf = (
  sections: MobileReaderData["sections"],
  contentChecksum: string,
  locator: EbookLocator,
) =>
  locator.contentChecksum === contentChecksum
    ? sections.findIndex(({ ebookCfiBase }) => ebookCfiBase && isInChapter(locator.cfi, ebookCfiBase))
    : -1;
