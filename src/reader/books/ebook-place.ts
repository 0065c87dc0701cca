import type { EbookLocator } from "@/model/ebook-locator";
import type { ReaderPage } from "../pages/reader-pages";
import type { MobileReaderData } from "../records/reader-data";

/** Where in the book a page begins: at its first sentence, or for a page with a picture alone at the one before that. */
export function ebookPageLocator({ sections }: MobileReaderData, page: ReaderPage): EbookLocator | undefined {
  const { ebookCues: cues = [], ebookImages: images = [] } = sections[page.sectionIndex] ?? {};
  const shown = new Set(page.fragments.map(({ blockId }) => blockId));
  const cue = cues.find(({ key }) => shown.has(key));
  if (cue) return cue.locator;
  const picture = images[Number(page.blockId.split(":image:")[1])];
  return picture && cues[Math.max(0, picture.afterCueIndex)]?.locator;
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
