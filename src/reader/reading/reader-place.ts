import type { DocumentProgressItem } from "@/progress/media-progress-item";
import type { ReaderPage } from "../pages/reader-pages";
import { isSourcePage } from "../passage-cues";
import { type MobileReaderData, openSectionOf } from "../records/reader-data";

type PlaceData = Pick<
  MobileReaderData,
  "documentId" | "isBook" | "documentSectionIndex" | "ebookChapterIndex" | "sections"
>;

function percentRead(data: PlaceData, pageFraction: number) {
  const openSection = openSectionOf(data);
  const fraction =
    openSection === undefined
      ? pageFraction
      : (openSection + pageFraction) / Math.max(1, data.sections.length);
  return Math.min(100, Math.round(fraction * 100));
}

/**
 * How many characters of its section come before each page, and in all. A page of another section, or without text of
 * its own, takes over the count so far.
 */
function sectionOffsets(pages: readonly ReaderPage[], sectionId: string) {
  let element: string | undefined;
  let lengthBefore = 0;
  let length = 0;
  let offset = 0;
  const offsets = pages.map((page) => {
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
  return { offsets, length: lengthBefore + length };
}

/** The place to save for a page of the text itself: other devices may show it without its translation. */
export function documentPlace(
  data: PlaceData,
  pages: readonly ReaderPage[],
  index: number,
  ebookLocator: DocumentProgressItem["ebookLocator"],
): DocumentProgressItem {
  const place = { kind: "document" as const, documentId: data.documentId };
  if (data.isBook) return { ...place, percent: percentRead(data, (index + 1) / pages.length), ebookLocator };
  const texts = pages.filter(isSourcePage);
  const sectionId = texts[index]?.sectionIds.at(-1);
  return {
    ...place,
    percent: percentRead(data, (index + 1) / Math.max(1, texts.length)),
    sectionId,
    sectionOffset: sectionId ? sectionOffsets(texts, sectionId).offsets[index] : undefined,
  };
}

type SavedData = PlaceData &
  Pick<MobileReaderData, "progressPercent" | "resumeSectionId" | "resumeSectionOffset">;

/** No page of any device holds more characters. */
const longestPage = 3_000;

/**
 * Whether the offset of a saved place can be believed. It is exact, but another app may count it in its own way: the
 * percentage has to be one of a page that begins there. That counts the saved page to its end, by the pages of the device
 * that it comes from, so by itself it says little about others.
 */
function isOffsetLikely(
  { progressPercent, documentSectionIndex, sections }: SavedData,
  offset: number,
  length: number,
) {
  const sectionCount = documentSectionIndex === undefined ? 1 : sections.length;
  const share = (progressPercent / 100) * sectionCount - (documentSectionIndex ?? 0);
  const reached = share * length - offset;
  // Pages are not equally full, and the percentage is a whole number.
  const tolerance = (0.15 + 0.005 * sectionCount) * length;
  return reached >= -tolerance && reached <= longestPage + tolerance;
}

/** The page of a saved place within its section. */
export function savedPage(data: SavedData, pages: readonly ReaderPage[]) {
  const { progressPercent, resumeSectionId, resumeSectionOffset } = data;
  if (!resumeSectionId) return 0;
  const percentOf = (index: number) => percentRead(data, (index + 1) / pages.length);
  const found = pages.findIndex((_, index) => percentOf(index) >= progressPercent);
  const byPercent = found < 0 ? pages.length - 1 : found;
  if (resumeSectionOffset === null) return byPercent;

  const { offsets, length } = sectionOffsets(pages, resumeSectionId);
  if (!isOffsetLikely(data, resumeSectionOffset, length)) return byPercent;
  const last = offsets.findLastIndex((offset) => offset <= resumeSectionOffset);
  // Several pictures in a row stand at the same place of the text.
  const first = offsets.indexOf(offsets[last] ?? 0);
  return Math.max(first, Math.min(last, byPercent));
}

/** The same while only the first pages are cut: -1 unless the place is certain to lie among them. */
export function earlySavedPage(data: SavedData, pages: readonly ReaderPage[]) {
  const { resumeSectionId, resumeSectionOffset: saved, documentSectionIndex, sections } = data;
  const { length } = sections[documentSectionIndex ?? 0]?.contentText ?? "";
  if (!resumeSectionId || saved === null || !isOffsetLikely(data, saved, length)) return -1;
  const { offsets } = sectionOffsets(pages, resumeSectionId);
  const next = offsets.findIndex((offset) => offset > saved);
  return next > 0 && offsets[next - 2] !== offsets[next - 1] ? next - 1 : -1;
}
