import { pageSize } from "@/server/data/list-requests";

export const pageCount = (total: number) => Math.max(1, Math.ceil(total / pageSize));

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
