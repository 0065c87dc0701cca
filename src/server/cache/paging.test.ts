/*
 * Checks when a screen page made of several server lists has a successor, and how loaded pages are
 * joined without repeated rows.
 */
import { flattenMobilePages, nextPageForResults } from "./paging";

const rows = (length: number) => Array.from({ length });

// The asked size is 20. With a total of 45, page 2 covers 40 rows, so 3 follows; page 3 covers 60,
// so nothing does. A server limit of 10 has covered only 20 of 25 after page 2, where 20 a page
// would have ended the list.
test.each<[string, unknown[], number, number | undefined]>([
  ["the total counts", [{ list: rows(20), total: 45, limit: 20 }], 2, 3],
  ["the total is reached", [{ list: rows(5), total: 45, limit: 20 }], 3, undefined],
  ["the server's limit wins over the size asked for", [{ list: rows(10), total: 25, limit: 10 }], 2, 3],
  ["a full list without a total goes on", [{ list: rows(20) }], 1, 2],
  ["a short one does not", [{ list: rows(19) }], 1, undefined],
  ["one list of several goes on", [{ list: [] }, { total: 30 }, null], 1, 2],
  ["no lists, no pages", [], 1, undefined],
])("%s", (_name, results, page, next) => {
  expect(nextPageForResults(results, page, 20)).toBe(next);
});

test("an item that moved to a later page shows once, and each one without an id", () => {
  const item = (kind: string, id: string) => ({ kind, id });
  const first = { items: [item("episode", "1"), item("document", "1")] };
  const second = { items: [item("episode", "1"), item("episode", "2")] };
  const nameless = { items: [{ kind: "word" }, { kind: "word" }] };
  expect(flattenMobilePages<{ id?: string; kind: string }>([first, second, nameless])).toEqual([
    item("episode", "1"),
    item("document", "1"),
    item("episode", "2"),
    ...nameless.items,
  ]);
});
