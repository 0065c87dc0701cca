/*
 * Loads the home tab's data and caches it under a key that ends in the local day. Three replies
 * are fetched together and mapped to one record. The hook and the load ahead share the same query
 * options, so on the same day the hook finds what was loaded ahead. When the day changes, so does
 * the key, and the hook fills the new entry with data that the cache already holds.
 */
import { type QueryClient, queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { type MobileContentItem, mapContentList } from "@/model/content-item";
import { localDateText } from "@/model/local-date";
import { asNumber, asRecord, listFrom } from "@/model/record-fields";
import { statisticsInput } from "@/model/statistics-input";
import { mobileQueryKeys, mobileStaleTime } from "../cache/query-keys";
import { useLocalDate } from "../cache/use-local-date";
import { trpcClient } from "../transport/procedure-client";
import { mapHistoryItem } from "./content-records";
import { estimateReviewMinutes } from "./study-records";

export type MobileHomeData = {
  continueItems: MobileContentItem[];
  dueCount: number;
  dueMinutes: number;
  recommendations: Record<"video" | "podcast" | "books" | "documents", MobileContentItem[]>;
};

async function loadHome(): Promise<MobileHomeData> {
  // The three requests run side by side, and if one fails the whole load fails: no partly filled
  // view is cached.
  const [statistics, history, recommended] = await Promise.all([
    trpcClient.statistics.dashboard.query(statisticsInput()),
    trpcClient.libraryHistory.list.query({ page: 1, limit: 5 }),
    trpcClient.recommendations.list.query(),
  ]);
  const { sections: reply } = asRecord(recommended);
  // Rejecting here keeps a reply without sections from being cached as a home view with nothing to
  // recommend.
  if (!reply) throw new Error("The recommendations came without their sections");
  const sections = asRecord(reply);
  const dueCount = asNumber(asRecord(statistics).summary, "due") ?? 0;
  // A history entry that maps to nothing drops out, so fewer than five may remain.
  return {
    continueItems: listFrom(history).flatMap((entry) => mapHistoryItem(entry) ?? []),
    dueCount,
    dueMinutes: estimateReviewMinutes(dueCount),
    recommendations: {
      video: mapContentList(sections.video, "video"),
      podcast: mapContentList(sections.podcast, "audio"),
      books: mapContentList(sections.books, "reading"),
      documents: mapContentList(sections.documents, "reading"),
    },
  };
}

const homeQuery = (today: string) =>
  queryOptions({
    queryKey: [...mobileQueryKeys.home, today],
    queryFn: loadHome,
    staleTime: mobileStaleTime,
  });

/** A new day begins with the view of the one before, which stands until the new one is there. */
export function useMobileHomeQuery() {
  const cache = useQueryClient();
  // The key without its day matches the entries of all days. Those without data fall out and the
  // last one found is taken, or undefined if there is none.
  const earlier = () =>
    cache
      .getQueriesData<MobileHomeData>({ queryKey: mobileQueryKeys.home })
      .flatMap(([, data]) => data ?? [])
      .at(-1);
  // Initial data counts only while the new day's entry is empty. The time 0 marks it as long out
  // of date; without it, yesterday's view would pass for just loaded until `mobileStaleTime` had
  // run out.
  return useQuery({
    ...homeQuery(localDateText(useLocalDate())),
    initialData: earlier,
    initialDataUpdatedAt: 0,
  });
}

/** Asks for the home tab's data before the tab stands. A failure is left to the tab, which asks again. */
export const loadHomeAhead = (cache: QueryClient) =>
  cache.prefetchQuery(homeQuery(localDateText(new Date())));
