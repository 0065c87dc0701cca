import { useSyncExternalStore } from "react";
import { createListeners } from "@/platform/listeners";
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
  const { subscribe, notify } = createListeners();
  let state: SearchState = { query: "", searching: false };
  let running: AbortController | undefined;
  const set = (next: Partial<SearchState>) => {
    state = { ...state, ...next };
    notify();
  };

  function stop() {
    if (!running) return;
    running.abort();
    running = undefined;
    set({ searching: false });
  }

  async function start({ contentChecksum, chapterCount, loadSource }: SearchedBook) {
    running?.abort();
    const search = new AbortController();
    running = search;
    const { signal } = search;
    const { query } = state;
    set({ searching: true, error: undefined, progress: undefined });
    try {
      // The press is shown first; then the engine is loaded, with the first search.
      await pauseNow();
      const { searchMobileEbook } = await import("./ebook-search");
      const book = { contentChecksum, chapterCount, loadChapter: loadSource };
      for await (const progress of searchMobileEbook({ ...book, query, signal })) {
        if (signal.aborted) return;
        const shown = state.progress?.results;
        // The same list for as long as nothing new was found.
        const results = shown?.length === progress.results.length ? shown : progress.results;
        set({ progress: { ...progress, results } });
      }
      if (!signal.aborted) set({ searching: false });
    } catch (error) {
      if (!signal.aborted) set({ searching: false, error: failureText(error, "搜索失败，请重试。") });
    }
  }

  return {
    subscribe,
    start,
    stop,
    current: () => state,
    results: () => state.progress?.results ?? noResults,
    setQuery: (query: string) => set({ query }),
  };
}

export type EbookSearchStore = ReturnType<typeof createEbookSearch>;

/** One part of the state, so that a widget is drawn anew only when that part changes. */
export function useEbookSearch<Part extends keyof SearchState>(search: EbookSearchStore, part: Part) {
  const read = () => search.current()[part];
  return useSyncExternalStore(search.subscribe, read, read);
}

export const useEbookSearchResults = ({ subscribe, results }: EbookSearchStore) =>
  useSyncExternalStore(subscribe, results, results);
