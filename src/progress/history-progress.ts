import type { InfiniteData, QueryClient, QueryKey } from "@tanstack/react-query";
import type { MobileContentItem } from "@/model/content-item";
import type { MaterialKind } from "@/model/material-kind";
import type { MobilePage } from "@/server/cache/paging";
import { mobileFamilyKey, mobileQueryKeys } from "@/server/cache/query-keys";
import { playedSummary, readSummary } from "@/server/data/content-records";
import type { MobileHomeData } from "@/server/data/home";

/** Edits cached data without making it count as freshly fetched, or as valid again after an invalidation. */
export function patchCachedData<Data>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  edit: (data: Data) => Data,
) {
  for (const [key, data] of queryClient.getQueriesData<Data>({ queryKey })) {
    const edited = data && edit(data);
    if (!edited || edited === data) continue;
    const query = queryClient.getQueryCache().find({ queryKey: key });
    const wasInvalidated = query?.state.isInvalidated;
    queryClient.setQueryData(key, edited, { updatedAt: query?.state.dataUpdatedAt });
    if (wasInvalidated) query?.invalidate();
  }
}

/** Puts a position into the cached lists of recently used material. */
export function cacheHistoryProgress(
  queryClient: QueryClient,
  kind: MaterialKind,
  id: string,
  percent: number,
) {
  const patch = (entries: MobileContentItem[]) => patchEntries(entries, kind, id, percent);

  patchCachedData<Partial<MobileHomeData>>(queryClient, mobileQueryKeys.home, (home) => {
    const continueItems = home.continueItems && patch(home.continueItems);
    return continueItems === home.continueItems ? home : { ...home, continueItems };
  });
  patchCachedData<InfiniteData<MobilePage<MobileContentItem>>>(
    queryClient,
    mobileFamilyKey("library", "continue"),
    (list) => {
      const pages = list.pages.map((page) => {
        const items = patch(page.items);
        return items === page.items ? page : { ...page, items };
      });
      return pages.every((page, index) => page === list.pages[index]) ? list : { ...list, pages };
    },
  );
}

/** The same list when nothing in it changes, so that no screen draws again. */
function patchEntries(entries: MobileContentItem[], kind: MaterialKind, id: string, percent: number) {
  const match = entries.find(
    (entry) => entry.id === id && (entry.kind === "reading") === (kind === "document"),
  );
  if (!match || match.progress === percent) return entries;
  const patched = { ...match, progress: percent, historySummary: historySummary(match.kind, percent) };
  return entries.map((entry) => (entry === match ? patched : entry));
}

function historySummary(kind: string, percent: number) {
  if (kind === "reading" && percent > 0) return readSummary(percent);
  return kind === "video" ? playedSummary(percent) : undefined;
}
