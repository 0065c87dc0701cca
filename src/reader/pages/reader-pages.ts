import type { TextRange } from "@/model/sentence-spans";
import { countLearningWords } from "@/study/activity/word-count";

type FragmentBase = { id: string; blockId: string };

/** `source` is the range in the text of the block's HTML element of that index. */
export type HtmlFragment = FragmentBase & {
  kind: "html";
  html: string;
  text: string;
  source: TextRange & { fragmentIndex: number };
  /** Where the paragraph, item or row stands that the fragment shows, perhaps in part, and the text that holds it. */
  element: TextRange & { text: string };
  /** How large the text of a table is drawn, in relation to running text. */
  tableScale?: number;
};
type TranslationFragment = FragmentBase & {
  kind: "translation";
  text: string;
  /** Present when the translation has links. */
  html?: string;
  position: TextRange;
};
export type ReaderFragment =
  (FragmentBase & { kind: "title"; text: string }) | HtmlFragment | TranslationFragment;

export type ReaderPage = {
  id: string;
  /** Where the page begins. */
  blockId: string;
  sectionId: string;
  sectionIndex: number;
  fragments: ReaderFragment[];
  sectionIds: string[];
  /** How many earlier pages begin in the same section. */
  pageIndexWithinSection: number;
};

/** A place in the text that stays the same however the pages are cut. */
export type ReaderAnchor = { kind?: "translation"; blockId: string; fragmentIndex: number; offset: number };

export function readerPageAnchor({ fragments }: Pick<ReaderPage, "fragments">): ReaderAnchor | null {
  const html = fragments.find((fragment) => fragment.kind === "html");
  if (html)
    return { blockId: html.blockId, fragmentIndex: html.source.fragmentIndex, offset: html.source.start };
  const translation = fragments.find((fragment) => fragment.kind === "translation");
  if (!translation) return null;
  const { blockId, position } = translation;
  return { kind: "translation", blockId, fragmentIndex: 0, offset: position.start };
}

/** The first and the last character of a page of the text. Cut anew, it may become several pages. */
export function readerPageEnds(page: ReaderPage) {
  const first = readerPageAnchor(page);
  const html = page.fragments.findLast((fragment) => fragment.kind === "html");
  if (!first || !html) return null;
  const { fragmentIndex, start, end } = html.source;
  // The place after the last character may be where the next page begins.
  return { first, last: { blockId: html.blockId, fragmentIndex, offset: Math.max(start, end - 1) } };
}

function rangeFor(fragment: ReaderFragment, anchor: ReaderAnchor) {
  if (fragment.blockId !== anchor.blockId) return;
  if (fragment.kind === "translation") return anchor.kind && fragment.position;
  if (fragment.kind === "html" && !anchor.kind && fragment.source.fragmentIndex === anchor.fragmentIndex)
    return fragment.source;
}

/** The page that holds the place, or else the last one that begins before it; -1 when its block is not here. */
export function readerAnchorPage(pages: readonly ReaderPage[], anchor: ReaderAnchor) {
  let nearest = -1;
  for (const [index, { fragments }] of pages.entries()) {
    for (const fragment of fragments) {
      const range = rangeFor(fragment, anchor);
      if (!range || range.start > anchor.offset) continue;
      if (anchor.offset < range.end || anchor.offset === range.start) return index;
      nearest = index;
    }
  }
  return nearest;
}

const overlap = (a: TextRange, b: TextRange) => a.start < b.end && b.start < a.end;

/** Whether two fragments show the same text, or part of it, though the pages may have been cut anew in between. */
export function showSamePassage(a: ReaderFragment, b: ReaderFragment) {
  if (a.blockId !== b.blockId) return false;
  if (a.kind === "translation" && b.kind === "translation") return overlap(a.position, b.position);
  if (a.kind !== "html" || b.kind !== "html") return false;
  return a.source.fragmentIndex === b.source.fragmentIndex && overlap(a.source, b.source);
}

const searchable = (text: string) => text.replace(/\s+/g, " ").trim().toLowerCase();

/** The page on which a passage of the block begins, or else the block's first page; -1 when it is not here. */
export function readerSearchPage(pages: readonly ReaderPage[], blockId: string, text = "") {
  const wanted = searchable(text);
  let joined = "";
  let previous: HtmlFragment | undefined;
  const ends: { index: number; length: number }[] = [];
  for (const [index, { fragments }] of wanted ? pages.entries() : []) {
    for (const fragment of fragments) {
      if (fragment.kind !== "html" || fragment.blockId !== blockId) continue;
      const next = searchable(fragment.text);
      if (!next) continue;
      const goesOn =
        previous?.source.fragmentIndex === fragment.source.fragmentIndex &&
        previous.source.end === fragment.source.start;
      joined += joined && !goesOn ? ` ${next}` : next;
      ends.push({ index, length: joined.length });
      previous = fragment;
    }
  }
  const found = wanted ? joined.indexOf(wanted) : -1;
  if (found >= 0) return ends.find(({ length }) => length > found)?.index ?? -1;
  return pages.findIndex(({ fragments }) => fragments.some((fragment) => fragment.blockId === blockId));
}

/** The words that reading the page is credited with; a translation teaches none. */
export const readerPageWordCount = ({ fragments }: ReaderPage) =>
  countLearningWords(fragments.map(({ kind, text }) => (kind === "translation" ? "" : text)).join(" "));
