/*
 * Input schemas and helpers for lists that are sorted and cut into pages. Sort before paging, or
 * each page is ordered only within itself.
 */
import { z } from "zod";

export const pageInput = z.object({
  page: z.int().min(1).default(1),
  limit: z.int().min(1).max(100).default(20),
});

const orderings = ["createdAt", "updatedAt"] as const;
export const sortInput = z
  .array(z.object({ orderBy: z.enum(orderings), order: z.enum(["asc", "desc"]) }))
  .max(1)
  .optional();

/**
 * Pages count from 1: page 2 with limit 20 takes the indexes 20 to 39. A page past the end has an
 * empty list, while the total still counts all items.
 */
export const paged = <Item>(items: readonly Item[], { page, limit }: z.infer<typeof pageInput>) => ({
  list: items.slice((page - 1) * limit, page * limit),
  total: items.length,
  page,
  limit,
});

type Dated = Record<(typeof orderings)[number], string>;

/** Newest first unless something else is asked for. */
export function sorted<Item extends Dated>(items: readonly Item[], sort: z.infer<typeof sortInput>) {
  const { orderBy, order } = sort?.[0] ?? { orderBy: "updatedAt", order: "desc" };
  const direction = order === "asc" ? 1 : -1;
  return [...items].sort((a, b) => direction * a[orderBy].localeCompare(b[orderBy]));
}
