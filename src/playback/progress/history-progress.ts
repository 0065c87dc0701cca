/*
 * Writes a new progress percentage into the cached home and library lists, so that they show it
 * without a request. Each cached list is patched by copying just the parts that change; an
 * untouched part stays the same object, and that identity decides whether the cache is written at
 * all. Writes go through patchCachedData, which keeps the entry's age and invalidation.
 */
import type { Query, QueryClient } from "@tanstack/react-query";

type HistoryEntry = { id: string; kind: string; progress?: number; historySummary?: string };

/** Edits cached data without making it count as freshly fetched, or as valid again after an invalidation. */
export function patchCachedData<Data>(queryClient: QueryClient, query: Query, data: Data) {
  // Read before the write, because setQueryData clears the invalidated flag.
  const { dataUpdatedAt, isInvalidated } = query.state;
  queryClient.setQueryData(query.queryKey, data, { updatedAt: dataUpdatedAt });
  if (isInvalidated) query.invalidate();
}

/** Puts a position into the cached lists of recently used material. */
export function cacheHistoryProgress(
  queryClient: QueryClient,
  kind: "episode" | "document",
  id: string,
  percent: number,
) {
  const patch = <Entry extends HistoryEntry>(entries: Entry[]) => patchEntries(entries, kind, id, percent);
  // Matches by key prefix, so every variant of a list is found, whatever follows in its key.
  const cached = (queryKey: string[]) => queryClient.getQueryCache().findAll({ queryKey });

  for (const query of cached(["mobile", "home"])) {
    const home = query.state.data as { continueItems?: HistoryEntry[] } | undefined;
    if (!home?.continueItems) continue;
    const continueItems = patch(home.continueItems);
    if (continueItems !== home.continueItems) patchCachedData(queryClient, query, { ...home, continueItems });
  }
  for (const query of cached(["mobile", "library", "continue"])) {
    const list = query.state.data as { pages: { items: HistoryEntry[] }[] } | undefined;
    if (!list) continue;
    const pages = list.pages.map((page) => {
      const items = patch(page.items);
      return items === page.items ? page : { ...page, items };
    });
    const isChanged = pages.some((page, index) => page !== list.pages[index]);
    if (isChanged) patchCachedData(queryClient, query, { ...list, pages });
  }
}

/** The same list when nothing in it changes, so that no screen draws again. */
function patchEntries<Entry extends HistoryEntry>(
  entries: Entry[],
  kind: "episode" | "document",
  id: string,
  percent: number,
) {
  // Entries of kind "reading" are documents and all other kinds are episodes; the id alone could
  // match an entry of the wrong sort.
  const match = entries.find(
    (entry) => entry.id === id && (entry.kind === "reading") === (kind === "document"),
  );
  if (!match || match.progress === percent) return entries;
  const patched = { ...match, progress: percent, historySummary: historySummary(match.kind, percent) };
  return entries.map((entry) => (entry === match ? patched : entry));
}

/**
 * A video at 40 gives "已播放 40%". A reading entry at 0 and any other kind give undefined, which
 * also replaces the earlier summary.
 */
function historySummary(kind: string, percent: number) {
  if (kind === "reading" && percent > 0) return `已阅读 ${percent}%`;
  return kind === "video" ? `已播放 ${percent}%` : undefined;
}
