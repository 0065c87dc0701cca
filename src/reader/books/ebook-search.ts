/*
 * Searches a book in spine order and reports the hits found so far through an async generator.
 * Each chapter is loaded, checked, parsed and cut into runs of text, and a run's normalized text
 * is matched against a pattern made from the equally normalized query. The position of a hit is
 * then led back to the characters of the document, and from there to the CFI in its locator. The
 * search ends after the last chapter or as soon as the limit is reached.
 */
import { cutText } from "@/model/cut-text";
import type { EbookLocator } from "@/model/ebook-locator";
import { softHyphen, withoutSoftHyphens } from "@/model/soft-hyphens";
import { throwIfAborted } from "@/platform/signals";
import type { EbookCanonicalChapter } from "@/reader/records/ebook-records";
import { ebookContextLength, longestEbookQuery, normalizeEbookText } from "@/reader/records/ebook-text";
import { EbookCfiIndex } from "./ebook-cfi-index";
import { type EbookNode, type EbookSource, isEbookText, parseEbookSource, textFinder } from "./ebook-source";
import { atPace, pauseNow, workPace } from "./work-pace";

export type EbookSearchResult = {
  spineIndex: number;
  locator: EbookLocator;
  /**
   * Taken from the normalized book text, so its case and quotation marks may differ from those of
   * the query.
   */
  text: string;
  before: string;
  after: string;
};

export type EbookSearchProgress = {
  results: EbookSearchResult[];
  chaptersScanned: number;
  /** Whether the search ended early because it had found enough. */
  limited: boolean;
};

export type EbookSearch = {
  query: string;
  chapterCount: number;
  contentChecksum: string;
  loadChapter: (spineIndex: number, signal: AbortSignal) => Promise<EbookCanonicalChapter>;
  signal: AbortSignal;
  limit?: number;
};

const boundaries = new Set(
  "body div section article aside p h1 h2 h3 h4 h5 h6 li td th dt dd blockquote figcaption pre ul ol table tr br hr img".split(
    " ",
  ),
);
/**
 * These are passed over without ending the run, so the base text on both sides of a ruby reading
 * joins up and can be found as one word.
 */
const skipped = new Set(["script", "style", "rt", "rp"]);

/** The texts of a chapter between two blocks or line breaks. A match never reaches from one run into the next. */
export function searchRuns(body: EbookNode): EbookNode[][] {
  const runs: EbookNode[][] = [[]];
  const walk = (node: EbookNode) => {
    if (isEbookText(node)) return void runs.at(-1)?.push(node);
    if (skipped.has(node.name)) return;
    const isBoundary = boundaries.has(node.name);
    // A run is begun on both sides of the element: "a<p>b</p>c" gives three runs, and the empty
    // ones are dropped at the end.
    if (isBoundary) runs.push([]);
    node.childNodes.forEach(walk);
    if (isBoundary) runs.push([]);
  };
  walk(body);
  return runs.filter((run) => run.length > 0);
}

const seenText = (text: string) => normalizeEbookText(withoutSoftHyphens(text));

/** Books have quotation marks and apostrophes that most keyboards lack. */
const patternOf = (query: string) =>
  new RegExp(
    query
      .replace(/[\\^$.*+?()[\]{}|/]/g, "\\$&")
      .replace(/['‘’]/g, "['‘’]")
      .replace(/["“”]/g, '["“”]'),
    "giu",
  );

/** For each character of the normalized run the one of the document that it was made from. */
function charactersOf(run: readonly EbookNode[], { text }: EbookSource) {
  // Index i here must belong to character i of the normalized text, so whitespace is counted as
  // that text has it: once for each stretch, and not at all at the start. A run "a  b" that starts
  // at 10 gives 10, 11, 13, so a hit on "b" at index 2 leads to 13.
  const characters: number[] = [];
  let afterSpace = true;
  for (const { start, end } of run) {
    for (let at = start; at < end; at++) {
      const character = text.charAt(at);
      if (character === softHyphen) continue;
      const isSpace = /\s/.test(character);
      if (!isSpace || !afterSpace) characters.push(at);
      afterSpace = isSpace;
    }
  }
  return characters;
}

function* matchesIn(chapter: EbookCanonicalChapter, source: EbookSource, pattern: RegExp) {
  const { contentChecksum, spineIndex, cfiBase } = chapter;
  const index = new EbookCfiIndex(source, cfiBase);
  const find = textFinder(source.textNodes);
  for (const run of searchRuns(source.body)) {
    const text = seenText(run.map(({ start, end }) => source.text.slice(start, end)).join(""));
    let characters: number[] | undefined;
    for (const { 0: found, index: start } of text.matchAll(pattern)) {
      // Built at the first hit, so runs without one cost no second pass.
      characters ??= charactersOf(run, source);
      const end = start + found.length;
      const from = find(characters[start] ?? 0);
      const last = find(characters[end - 1] ?? 0);
      // The last character itself is looked up and 1 added, because the position after it may
      // already belong to the next text node.
      const cfi = index.fromRange(from, { ...last, offset: last.offset + 1 });
      yield {
        spineIndex,
        locator: { kind: "epub" as const, contentChecksum, cfi },
        text: found,
        // Without half a character at its start.
        before: text.slice(Math.max(0, start - ebookContextLength), start).replace(/^[\uDC00-\uDFFF]/, ""),
        after: cutText(text.slice(end), ebookContextLength),
      };
    }
    // An empty yield after each run lets the caller pause and check the signal even where nothing
    // matches.
    yield;
  }
}

/** Looks for a text in all of a book and tells after each chapter what has been found so far. */
export async function* searchMobileEbook(search: EbookSearch): AsyncGenerator<EbookSearchProgress> {
  const { chapterCount, contentChecksum, loadChapter, signal, limit = 200 } = search;
  const query = seenText(search.query);
  if (!query) return;
  if (query.length > longestEbookQuery) throw new Error("搜索文字不能超过 200 个字符。");
  if (!Number.isInteger(limit) || limit < 1 || limit > 1000) {
    throw new Error("Invalid EPUB search result limit");
  }
  const pattern = patternOf(query);
  const results: EbookSearchResult[] = [];
  const pause = workPace();
  for (let spineIndex = 0; spineIndex < chapterCount; spineIndex++) {
    throwIfAborted(signal);
    const chapter = await loadChapter(spineIndex, signal);
    throwIfAborted(signal);
    if (chapter.spineIndex !== spineIndex || chapter.contentChecksum !== contentChecksum) {
      throw new Error("EPUB search chapter identity mismatch");
    }
    await pauseNow();
    const source = await atPace(parseEbookSource(chapter.xhtml), signal, pause);
    await pause();
    for (const match of matchesIn(chapter, source, pattern)) {
      if (match) {
        results.push(match);
        if (results.length < limit) continue;
        // The chapter that was cut short is not counted: a limit reached at index 3 reports 3
        // scanned. The list is copied for each report because the search store compares lengths to
        // notice new hits, which a shared, growing array would hide.
        return yield { results: [...results], chaptersScanned: spineIndex, limited: true };
      }
      await pause();
      throwIfAborted(signal);
    }
    // The screen that shows the news gets a moment of its own.
    await pauseNow();
    yield { results: [...results], chaptersScanned: spineIndex + 1, limited: false };
    await pauseNow();
  }
}
