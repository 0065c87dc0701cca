import type { EbookCue } from "@/reader/records/ebook-records";
import { CFI, localEbookParts } from "./ebook-cfi";
import type { EbookChapterSource, EbookCuePlace } from "./ebook-chapter-source";
import type { EbookListing } from "./ebook-listings";
import { textFinder } from "./ebook-source";

/** What the reader shows as one text: a sentence, or a listing. */
type Passage = { key: string; rangeCfi: string; place: EbookCuePlace | null | undefined };

/**
 * The one at a position, else the next one, else the last. Where two touch, the end of one is the place of the other.
 * They stand in order, so half of them are skipped at a time.
 */
function passageAt(passages: readonly Passage[], cfi: string) {
  const point = CFI.collapse(cfi);
  let low = 0;
  let high = passages.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (CFI.compare(CFI.collapse(passages[middle]?.rangeCfi ?? "", true), point) > 0) high = middle;
    else low = middle + 1;
  }
  return passages[low] ?? passages.at(-1);
}

/**
 * Leads from positions in the book to the characters that are shown, and back. Without a `source`, which a chapter of
 * broken markup has not, it knows where whole sentences stand.
 */
export function ebookPassages(
  cues: readonly EbookCue[],
  source: EbookChapterSource | null,
  listings: readonly (EbookListing & { key: string; rangeCfi: string })[],
) {
  const ranked: (Passage & { rank: number })[] = [
    ...cues.map(({ cueKey, rangeCfi }, rank) => ({
      rank,
      key: cueKey,
      rangeCfi,
      place: source?.places[rank],
    })),
    ...listings.map((listing) => ({ ...listing, rank: listing.afterCueIndex + 0.5 })),
  ];
  const passages = ranked.sort((one, other) => one.rank - other.rank);
  return {
    /** The passage that a position leads to, and how many of its characters come before. */
    at(cfi: string) {
      const passage = passageAt(passages, cfi);
      const start = source?.index.boundary(localEbookParts(cfi, source.chapter.cfiBase).start);
      const offset = start && passage?.place?.inSentence(start.node.start + start.offset);
      return { key: passage?.key, offset: Math.max(0, offset ?? 0) };
    },
    cfiAt(key: string, offset: number) {
      const passage = passages.find((candidate) => candidate.key === key);
      if (offset === 0 || !source || !passage?.place) return passage?.rangeCfi;
      const character = textFinder(source.source.textNodes)(passage.place.inDocument(offset));
      return source.index.fromRange(character, { ...character, offset: character.offset + 1 });
    },
  };
}
