import { Store } from "@/platform/store";
import { useStore } from "@/platform/use-store";
import type { EbookCanonicalChapter } from "@/reader/records/ebook-records";
import { failureText } from "@/server/transport/failure-text";
import type { EbookSearchProgress, EbookSearchResult } from "./ebook-search";
import { pauseNow } from "./work-pace";

export type SearchedBook = {
  contentChecksum: string;
  chapterCount: number;
  loadSource: (spineIndex: number, signal: AbortSignal) => Promise<EbookCanonicalChapter>;
};

type SearchState = { query: string; searching: boolean; error?: string; progress?: EbookSearchProgress };

const noResults: EbookSearchResult[] = [];

/**
 * The one search that may run in a book. A new one takes the place of the old, whose results are never shown again.
 * It lives outside of React, so that only what changes is drawn again with each chapter, and not the whole sheet.
 */
export function createEbookSearch() {
  const { getState, subscribe, change } = new Store<SearchState>({ query: "", searching: false });
  let running: AbortController | undefined;

  function stop() {
    if (!running) return;
    running.abort();
    running = undefined;
    change({ searching: false });
  }

  async function start({ contentChecksum, chapterCount, loadSource }: SearchedBook) {
    running?.abort();
    const search = new AbortController();
    running = search;
    const { signal } = search;
    const { query } = getState();
    change({ searching: true, error: undefined, progress: undefined });
    try {
      // The press is shown first; then the engine is loaded, with the first search.
      await pauseNow();
      const { searchMobileEbook } = await import("./ebook-search");
      const book = { contentChecksum, chapterCount, loadChapter: loadSource };
      for await (const progress of searchMobileEbook({ ...book, query, signal })) {
        if (signal.aborted) return;
        const shown = getState().progress?.results;
        // The same list for as long as nothing new was found.
        const results = shown?.length === progress.results.length ? shown : progress.results;
        change({ progress: { ...progress, results } });
      }
      if (!signal.aborted) change({ searching: false });
    } catch (error) {
      if (!signal.aborted) change({ searching: false, error: failureText(error, "搜索失败，请重试。") });
    }
  }

  return {
    getState,
    subscribe,
    start,
    stop,
    setQuery: (query: string) => change({ query }),
  };
}

export type EbookSearchStore = ReturnType<typeof createEbookSearch>;

export const useEbookSearchResults = (search: EbookSearchStore) =>
  useStore(search, ({ progress }) => progress?.results ?? noResults);
