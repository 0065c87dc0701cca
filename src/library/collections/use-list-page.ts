import { useState } from "react";
import { pageSize } from "@/server/data/list-requests";

export const pageCount = (total: number) => Math.max(1, Math.ceil(total / pageSize));

/** The page that is shown of a list. Another list, named by all that it is asked for, begins at its first. */
export function useListPage(...list: readonly (string | undefined)[]) {
  const name = JSON.stringify(list);
  const [shown, setShown] = useState({ name, page: 1 });
  if (shown.name !== name) setShown({ name, page: 1 });
  const setPage = (page: number) => setShown({ name, page });
  return [shown.name === name ? shown.page : 1, setPage] as const;
}

type PagedQuery = { data?: { total: number }; isFetching: boolean; isPlaceholderData: boolean };

/** Goes back to the last page when the list has become shorter than the page shown, here or on another device. */
export function useLastPage(
  { data, isFetching, isPlaceholderData }: PagedQuery,
  page: number,
  setPage: (page: number) => void,
) {
  if (!data || isFetching || isPlaceholderData) return;
  const last = pageCount(data.total);
  if (page > last) setPage(last);
}
