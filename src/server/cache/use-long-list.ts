import { hashKey, type InfiniteData, type QueryKey, useInfiniteQuery } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { pageSize } from "../data/list-requests";
import { keepRows } from "./keep-rows";
import type { MobilePage } from "./paging";
import { mobileStaleTime } from "./query-keys";
import { useInView } from "./use-in-view";
import { useStudyRefresh } from "./use-study-refresh";

type LongList<Item> = {
  queryKey: QueryKey;
  /** Names the list whatever is chosen of it: another search keeps the rows in sight until its own are there. */
  name: string;
  load: (page: number) => Promise<MobilePage<Item>>;
  enabled?: boolean;
};

/** `kept` pages were out of view when the list was last read anew. */
type Page<Item> = MobilePage<Item> & { kept?: true };

/**
 * A list that may hold thousands of rows. Behind another screen nothing of it is read. Read anew are the pages in view,
 * and the others once the learner comes to them.
 */
export function useLongList<Item extends { id: string }>({
  queryKey,
  name,
  load,
  enabled = true,
}: LongList<Item>) {
  const inView = useInView() && enabled;
  const [seenPage, setSeenPage] = useState(1);
  const list = useInfiniteQuery({
    queryKey,
    queryFn: async ({ client, pageParam }): Promise<Page<Item>> => {
      const pages = client.getQueryData<InfiniteData<Page<Item>>>(queryKey)?.pages ?? [];
      const page = pages[pageParam - 1];
      // A list that was chosen just now may be shorter than the one before it.
      const isSeen = [0, 1].includes(pageParam - Math.min(seenPage, pages.length));
      return page && !isSeen ? { ...page, kept: true } : load(pageParam);
    },
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
    ...keepRows(name),
    staleTime: mobileStaleTime,
    enabled: inView,
  });
  const { data, isFetching, isError, refetch } = list;
  useStudyRefresh(refetch, enabled);

  const isOutdated = data?.pages.slice(seenPage - 1, seenPage + 1).some(({ kept }) => kept);
  useEffect(() => {
    if (inView && isOutdated && !isFetching && !isError) void refetch();
  }, [inView, isOutdated, isFetching, isError, refetch]);

  /** For the list's `onViewableItemsChanged`. Behind another screen a list may have no height, and show its first row. */
  const onSeen = ({ viewableItems: [first] }: { viewableItems: { index: number | null }[] }) => {
    if (first && inView) setSeenPage(Math.floor((first.index ?? 0) / pageSize) + 1);
  };

  // The list follows the row in view to its new place. In other results that may be far down, so their rows get keys
  // of their own.
  const choice = hashKey(queryKey);
  const [shownChoice, setShownChoice] = useState(choice);
  if (!list.isPlaceholderData && shownChoice !== choice) setShownChoice(choice);
  const keyOf = ({ id }: Item) => shownChoice + id;
  return { ...list, onSeen, keyOf };
}
