import type { EbookLocator } from "@/model/ebook-locator";
import { readReaderLink } from "../pages/reader-links";
import type { ReaderPage } from "../pages/reader-pages";
import type { MobileEbookCue, MobileReaderData } from "../records/reader-data";

type PlacedBook = Pick<MobileReaderData, "sections" | "ebookChapterIndex" | "ebookContentChecksum">;

/** A sentence may be longer than a page. Each of its words knows its own place. */
function placeInSentence({ locator, links }: MobileEbookCue, offset: number): EbookLocator {
  for (const { start, href } of offset > 0 ? links : []) {
    const link = start >= offset && readReaderLink(href);
    if (link && link.kind === "word" && link.cfi) return { ...locator, cfi: link.cfi };
  }
  return locator;
}

/**
 * Where in the book a page begins: at its first sentence, or for a page with a picture alone at the one before that. A
 * chapter of mere pictures is a place as a whole: without one, the book would open at its cover the next time.
 */
export function ebookPageLocator(data: PlacedBook, page: ReaderPage): EbookLocator | undefined {
  const { ebookContentChecksum: contentChecksum, ebookChapterIndex, sections } = data;
  // A chapter without any page leaves that of the one before it.
  if (page.sectionIndex !== ebookChapterIndex) return undefined;
  const { ebookCues: cues = [], ebookImages: images = [], ebookCfiBase } = sections[page.sectionIndex] ?? {};
  const shown = new Set(page.fragments.map(({ blockId }) => blockId));
  const picture = images[Number(page.blockId.split(":image:")[1])];
  const cue = cues.find(({ key }) => shown.has(key)) ?? cues[Math.max(0, picture?.afterCueIndex ?? 0)];
  if (cue) {
    const begun = page.fragments.find(({ blockId }) => blockId === cue.key);
    return placeInSentence(cue, begun?.kind === "html" ? begun.source.start : 0);
  }
  if (!contentChecksum || !ebookCfiBase) return undefined;
  return { kind: "epub", contentChecksum, cfi: `${ebookCfiBase.slice(0, -1)}!/4)` };
}

/** The chapter that holds a place; -1 for a place in another version of the book. */
export const ebookChapterOf = (
  sections: MobileReaderData["sections"],
  contentChecksum: string,
  locator: EbookLocator,
) =>
  locator.contentChecksum === contentChecksum
    ? sections.findIndex(
        ({ ebookCfiBase }) => ebookCfiBase && locator.cfi.startsWith(`${ebookCfiBase.slice(0, -1)}!`),
      )
    : -1;
