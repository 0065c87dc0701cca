import { type EbookChapterSource, requireCuePlaces } from "./ebook-chapter-source";
import { resolveEbookResourcePath } from "./ebook-resource-path";
import type { EbookNode } from "./ebook-source";

/** A picture of the archive that stands after a sentence; -1 for one before the first. */
export type EbookImagePlacement = { afterCueIndex: number; at: number; path: string };

function imageReference({ name, attributes }: EbookNode) {
  if (name === "img") return attributes.src;
  return name === "image" ? attributes.href || attributes["xlink:href"] : undefined;
}

export function mapEbookImages(chapterSource: EbookChapterSource): EbookImagePlacement[] {
  const { chapter, source } = chapterSource;
  const images = source.elements.flatMap((element) => {
    const reference = imageReference(element);
    if (!reference) return [];
    try {
      return [{ start: element.start, path: resolveEbookResourcePath(chapter.spineHref, reference) }];
    } catch {
      // It lies elsewhere than in the book, which can be read without.
      return [];
    }
  });
  if (images.length === 0) return [];
  const places = requireCuePlaces(chapterSource, "EPUB image positions do not match canonical cues");
  let next = 0;
  return images.map(({ start, path }) => {
    while (next < places.length && (places[next]?.end ?? 0) <= start) next++;
    return { afterCueIndex: next - 1, at: start, path };
  });
}
