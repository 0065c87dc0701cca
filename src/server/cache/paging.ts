import type { InfiniteData } from "@tanstack/react-query";

export type MobilePage<Item> = { items: Item[]; nextPage?: number };

const count = (value: unknown) => (typeof value === "number" && Number.isFinite(value) ? value : undefined);

function hasMore(result: unknown, page: number, pageSize: number) {
  const { list, total, limit } = (result ?? {}) as Record<string, unknown>;
  const all = count(total);
  if (all !== undefined) return page * (count(limit) ?? pageSize) < all;
  return Array.isArray(list) && list.length >= pageSize;
}

/** A screen page may show several lists of the server side by side: there is a next one while any of them goes on. */
export const nextPageForResults = (results: unknown[], page: number, pageSize: number) =>
  results.some((result) => hasMore(result, page, pageSize)) ? page + 1 : undefined;

/**
 * The loaded items. One that another device has pushed on to a later page comes twice from the server; it keeps its
 * first place. Items without an id all stay.
 */
export function flattenMobilePages<Item extends { id?: string; kind?: string }>(
  pages: readonly { items: Item[] }[] = [],
) {
  const items = pages.flatMap((page) => page.items);
  const named = items.map((item, index) => [item.id ? `${item.kind} ${item.id}` : index, item] as const);
  return [...new Map(named).values()];
}

/** A cached list after a change in the app, until it has been read again. What a row is changed into may be nothing. */
export const changeRows = <Page extends { items: unknown[] }, Param>(
  list: InfiniteData<Page, Param> | undefined,
  change: (row: Page["items"][number]) => Page["items"],
) => list && { ...list, pages: list.pages.map((page) => ({ ...page, items: page.items.flatMap(change) })) };
