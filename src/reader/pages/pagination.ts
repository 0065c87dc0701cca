import type { ReaderBlock } from "./reader-blocks";
import type { ReaderPage } from "./reader-pages";
import {
  createWeightedFragments,
  joinPieces,
  type PageRoom,
  pageLines,
  plannedShare,
  type ReaderPageLayout,
  splitFragmentToFillPage,
  standsOverNext,
  type WeightedFragment,
} from "./weighted-fragments";

type PageBox = {
  fontSize: number;
  lineHeight: number;
  width: number;
  height: number;
  /** How much larger than designed the system draws text. */
  fontScale?: number;
};

/** How much text a page holds, as far as can be told without drawing it. */
export function calculateReaderPageLayout({
  fontSize,
  lineHeight,
  width,
  height,
  fontScale = 1,
}: PageBox): ReaderPageLayout {
  const lineCapacity = Math.max(1, Math.floor(Math.max(12, width / fontSize) / fontScale));
  const lines = Math.max(1, Math.floor(height / (lineHeight * fontScale)));
  const capacity = Math.max(lineCapacity, Math.floor(lineCapacity * lines * plannedShare));
  return { lineCapacity, capacity, lineHeight: lineHeight * fontScale };
}

type CutOptions = {
  /** Each section begins a page of its own. */
  separateSections?: boolean;
  /** Without them the names of the sections stand elsewhere. */
  titles?: boolean;
};

/** Cuts the text into pages that fill the screen, each when it is asked for: a long text takes its time. */
export function* cutReaderPages(
  blocks: readonly ReaderBlock[],
  layout: ReaderPageLayout,
  { separateSections = false, titles = true }: CutOptions = {},
): Generator<ReaderPage> {
  const pagesOfSection = new Map<string, number>();
  let pageCount = 0;
  let content: WeightedFragment[] = [];
  let used: PageRoom = { cost: 0, lines: 0 };

  const add = (weighted: WeightedFragment) => {
    const joined = joinPieces(content.at(-1), weighted);
    content.splice(joined ? -1 : content.length, 1, joined ?? weighted);
    used = { cost: used.cost + weighted.cost, lines: used.lines + weighted.lines };
  };
  const finishPage = (): ReaderPage[] => {
    const [first] = content;
    if (!first) return [];
    const { sectionId, sectionIndex, fragment } = first;
    const pageIndexWithinSection = pagesOfSection.get(sectionId) ?? 0;
    pagesOfSection.set(sectionId, pageIndexWithinSection + 1);
    const page = {
      id: `reader:page:${pageCount++}`,
      blockId: fragment.blockId,
      sectionId,
      sectionIndex,
      fragments: content.map((weighted) => weighted.fragment),
      sectionIds: [...new Set(content.map((weighted) => weighted.sectionId))],
      pageIndexWithinSection,
    };
    content = [];
    used = { cost: 0, lines: 0 };
    return [page];
  };
  /** A heading goes along to the page of what it stands over, unless there is nothing but headings. */
  const turnPage = () => {
    const last = content.findLastIndex((weighted) => !standsOverNext(weighted));
    const headings = last < 0 ? [] : content.splice(last + 1);
    const finished = finishPage();
    headings.forEach(add);
    return finished;
  };
  const isFull = (next: WeightedFragment) =>
    used.cost + next.cost > layout.capacity || used.lines + next.lines > pageLines(layout);

  for (const block of blocks) {
    if (separateSections && content[0] && content[0].sectionId !== block.sectionId) yield* finishPage();
    for (const weighted of createWeightedFragments(block, layout, titles)) {
      let next = weighted;
      while (content.length > 0 && isFull(next)) {
        const left = { cost: layout.capacity - used.cost, lines: pageLines(layout) - used.lines };
        const cut = splitFragmentToFillPage(next, left, layout, content.every(standsOverNext));
        if (cut) {
          add(cut[0]);
          next = cut[1];
        }
        yield* turnPage();
      }
      add(next);
    }
  }
  yield* finishPage();
}

/** All pages at once. */
export const paginateReaderBlocks = (...text: Parameters<typeof cutReaderPages>): ReaderPage[] => [
  ...cutReaderPages(...text),
];
