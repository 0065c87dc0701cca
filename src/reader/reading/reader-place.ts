import type { DocumentProgressItem } from "@/progress/media-progress-item";
import type { ReaderPage } from "../pages/reader-pages";
import type { MobileReaderData } from "../records/reader-data";

type PlaceData = Pick<
  MobileReaderData,
  "documentId" | "isBook" | "documentSectionIndex" | "ebookChapterIndex" | "sections"
>;

function percentRead({ documentSectionIndex, ebookChapterIndex, sections }: PlaceData, pageFraction: number) {
  const openSection = ebookChapterIndex ?? documentSectionIndex;
  const fraction =
    openSection === undefined ? pageFraction : (openSection + pageFraction) / Math.max(1, sections.length);
  return Math.min(100, Math.round(fraction * 100));
}

/**
 * How many characters of its section come before each page. A page of another section, or without text of its own,
 * takes over the count so far.
 */
function sectionOffsets(pages: readonly ReaderPage[], sectionId: string) {
  let element: string | undefined;
  let lengthBefore = 0;
  let length = 0;
  let offset = 0;
  return pages.map((page) => {
    let isFirst = true;
    for (const fragment of page.sectionIds.includes(sectionId) ? page.fragments : []) {
      if (fragment.kind !== "html") continue;
      const { blockId, source } = fragment;
      const next = `${blockId}:${source.fragmentIndex}`;
      // An element may go on over several pages.
      if (next !== element) lengthBefore += length;
      element = next;
      length = source.end;
      if (isFirst) offset = lengthBefore + source.start;
      isFirst = false;
    }
    return offset;
  });
}

/** The place to save for a page. */
export function documentPlace(
  data: PlaceData,
  pages: readonly ReaderPage[],
  index: number,
  ebookLocator: DocumentProgressItem["ebookLocator"],
): DocumentProgressItem {
  const percent = percentRead(data, (index + 1) / Math.max(1, pages.length));
  const place = { kind: "document" as const, documentId: data.documentId, percent };
  if (data.isBook) return { ...place, ebookLocator };
  const page = pages[index];
  const sectionId = page?.sectionIds.at(-1) ?? page?.sectionId;
  return {
    ...place,
    sectionId,
    sectionOffset: sectionId ? sectionOffsets(pages, sectionId)[index] : undefined,
  };
}

type SavedPlace = Pick<MobileReaderData, "progressPercent" | "resumeSectionId" | "resumeSectionOffset">;

/**
 * The page of a saved place within its section. The percentage is rough in a long text and the offset exact, but
 * another app may count it in its own way: it is believed where the percentage agrees.
 */
export function savedPage(data: PlaceData & SavedPlace, pages: readonly ReaderPage[]) {
  const { progressPercent, resumeSectionId, resumeSectionOffset } = data;
  if (!resumeSectionId || progressPercent === 0) return 0;
  const last = pages.length - 1;
  const percentOf = (index: number) => percentRead(data, (index + 1) / pages.length);
  const byPercent = pages.findIndex((_, index) => percentOf(index) >= progressPercent);
  const offsets = sectionOffsets(pages, resumeSectionId);
  const byOffset = offsets.findLastIndex((offset) => offset <= resumeSectionOffset);
  const agree =
    resumeSectionOffset > 0 &&
    percentOf(Math.max(0, byOffset - 1)) <= progressPercent &&
    progressPercent <= percentOf(Math.min(last, byOffset + 1));
  return Math.max(0, agree ? byOffset : byPercent < 0 ? last : byPercent);
}
