import type { EbookLocator } from "@/model/ebook-locator";
import { isInChapter } from "../records/ebook-chapter-cfi";
import type { ReaderBlock } from "./reader-blocks";
import { type ReaderAnchor, type ReaderPage, readerAnchorPage, readerSearchPage } from "./reader-pages";

/** What the address asks for. It counts until the learner has seen a page or asked for another place. */
type OpenedPlace = {
  sectionId?: string;
  /** A sentence of that section. */
  sourceText?: string;
  sectionIndex?: number;
  /** Of the printed original. */
  pageNumber?: number;
  ebookLocator?: EbookLocator;
};

type PlacementChoice = {
  pages: readonly ReaderPage[];
  blocks: ReadonlyMap<string, ReaderBlock>;
  sections: readonly {
    id: string;
    pageStart?: number | null;
    pageEnd?: number | null;
    ebookCfiBase?: string;
  }[];
  restoreAnchor: ReaderAnchor | null;
  currentSectionId: string | null;
  opened: OpenedPlace;
  /** A request for another place replaced the one of the address. `excerpt` is the text that a search found. */
  request?: { excerpt?: string };
  ebookInitialCueKey?: string;
  ebookInitialOffset?: number;
  ebookContentChecksum?: string | null;
  resumeEbookLocator?: EbookLocator | null;
  resumeSectionId?: string | null;
};

const isWhole = (value: number | undefined, least: number): value is number =>
  Number.isInteger(value) && (value as number) >= least;

function locatorPage({ pages, blocks, sections }: PlacementChoice, { cfi }: EbookLocator) {
  const exact = pages.findIndex(({ blockId }) => blocks.get(blockId)?.ebookLocator?.cfi === cfi);
  if (exact >= 0) return exact;
  const section = sections.find(({ ebookCfiBase }) => ebookCfiBase && isInChapter(cfi, ebookCfiBase));
  return section ? pages.findIndex(({ sectionId }) => sectionId === section.id) : -1;
}

function openedPage(choice: PlacementChoice) {
  const { pages, sections, opened, ebookContentChecksum, resumeEbookLocator } = choice;
  const { sectionId, sourceText, sectionIndex, pageNumber, ebookLocator } = opened;
  const holding = (id: string | undefined) =>
    pages.findIndex(({ sectionIds }) => !!id && sectionIds.includes(id));
  const candidates = [
    () => (sectionId && sourceText ? readerSearchPage(pages, sectionId, sourceText) : -1),
    () => holding(sectionId),
    () => {
      const isCurrent = ebookLocator && ebookLocator.contentChecksum === ebookContentChecksum;
      const locator = isCurrent ? ebookLocator : resumeEbookLocator;
      return locator ? locatorPage(choice, locator) : -1;
    },
    () => (isWhole(sectionIndex, 0) ? pages.findIndex((page) => page.sectionIndex === sectionIndex) : -1),
    () => {
      if (isWhole(sectionIndex, 0) || !isWhole(pageNumber, 1)) return -1;
      const section = sections.find(
        ({ pageStart, pageEnd }) =>
          pageStart && pageStart <= pageNumber && pageNumber <= (pageEnd ?? pageStart),
      );
      return holding(section?.id);
    },
    () => holding(choice.resumeSectionId ?? undefined),
  ];
  for (const candidate of candidates) {
    const index = candidate();
    if (index >= 0) return index;
  }
  return 0;
}

/** The page on which a newly built list opens. */
export function placementPage(choice: PlacementChoice) {
  const { pages, restoreAnchor, ebookInitialCueKey, ebookInitialOffset, request, currentSectionId } = choice;
  if (restoreAnchor) {
    const index = readerAnchorPage(pages, restoreAnchor);
    if (index >= 0) return index;
    // The translation that the learner was in is not shown any more; its text is.
    const source = readerSearchPage(pages, restoreAnchor.blockId);
    if (source >= 0) return source;
  }
  if (!currentSectionId && ebookInitialCueKey) {
    const place = { blockId: ebookInitialCueKey, fragmentIndex: 0, offset: ebookInitialOffset ?? 0 };
    const index = ebookInitialOffset
      ? readerAnchorPage(pages, place)
      : readerSearchPage(pages, ebookInitialCueKey, request?.excerpt);
    if (index >= 0) return index;
  }
  if (!currentSectionId && !request) return openedPage(choice);
  return Math.max(
    0,
    pages.findIndex(({ sectionIds }) => sectionIds.includes(currentSectionId ?? "")),
  );
}

/** The same while only the first pages are cut: -1 unless the place is certain to lie among them. */
export function earlyPlacementPage({ pages, restoreAnchor, currentSectionId, ...choice }: PlacementChoice) {
  const { request, opened, resumeSectionId, resumeEbookLocator, ebookInitialCueKey: cue } = choice;
  const cuePlace = cue &&
    !currentSectionId && { blockId: cue, fragmentIndex: 0, offset: choice.ebookInitialOffset ?? 0 };
  const anchor = restoreAnchor || cuePlace;
  if (anchor) {
    const found = readerAnchorPage(pages, anchor);
    // The last page may be no more than the nearest so far.
    return found < pages.length - 1 ? found : -1;
  }
  const asked = request ? [request.excerpt] : [...Object.values(opened), resumeSectionId, resumeEbookLocator];
  return asked.some(Boolean) ? -1 : 0;
}
