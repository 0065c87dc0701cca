import type { UseInfiniteQueryResult } from "@tanstack/react-query";

/** What a paged list tells about itself, whatever its rows are. */
export type PagedList = Pick<
  UseInfiniteQueryResult<{ pages: readonly unknown[] }>,
  "data" | "isError" | "hasNextPage" | "isFetchingNextPage" | "isFetchNextPageError" | "fetchNextPage"
>;

/** The list itself could not be read or brought up to date. A further page that fails says so at the end of the rows. */
export const hasListFailed = ({ isError, isFetchNextPageError }: PagedList) =>
  isError && !isFetchNextPageError;

/** Asks for the next page. A refresh under way is waited for: to break it off would lose its news. */
export async function loadNextPage({ data, hasNextPage, fetchNextPage }: PagedList) {
  if (!hasNextPage) return;
  const joined = await fetchNextPage({ cancelRefetch: false });
  const isStillAsked = joined.data?.pages.length === data?.pages.length && !joined.isFetchNextPageError;
  if (isStillAsked && joined.hasNextPage) await joined.fetchNextPage({ cancelRefetch: false });
}
