/*
 * Runs the invalidation functions against a real QueryClient and looks at what is left in the
 * cache, what is marked as stale and what is loaded again. The tests share one client, which is
 * cleared after each of them, so every test fills in its own entries first.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query";
import {
  invalidateLearningSettings,
  invalidateManagedContentData,
  invalidateStudyData,
  removeManagedContentFromCache,
} from "./invalidation";

/**
 * With a minute of freshness, entries do not grow old during a test; a mark or a new load comes
 * from the invalidation.
 */
const queryClient = new QueryClient({ defaultOptions: { queries: { staleTime: 60_000 } } });
afterEach(() => queryClient.clear());

/**
 * Reads the mark itself, not the age of the data; undefined when the key has no entry.
 */
const isStale = (...key: unknown[]) => queryClient.getQueryState(["mobile", ...key])?.isInvalidated;

test("a deleted item leaves its owner's lists at once, whatever their filters", () => {
  const page = (...ids: string[]) => ({ items: ids.map((id) => ({ id, kind: "document" })), nextPage: 2 });
  const pages = { pages: [page("a", "b"), page("c", "a")], pageParams: [1, 2] };
  // The user comes before the tags, so a key with tags begins with the whole key of the same user
  // without them.
  const key = (user: string, ...tags: string[]) => ["mobile", "managed-content", "", "all", user, ...tags];
  for (const queryKey of [key("ann"), key("ann", "travel"), key("bob")])
    queryClient.setQueryData(queryKey, pages);

  removeManagedContentFromCache(queryClient, "ann", { id: "a", kind: "document" });

  // Item "a" stood on both pages: [a, b] and [c, a] become [b] and [c], while nextPage and
  // pageParams stay as they were.
  const left = { ...pages, pages: [page("b"), page("c")] };
  expect(queryClient.getQueryData(key("ann"))).toEqual(left);
  expect(queryClient.getQueryData(key("ann", "travel"))).toEqual(left);
  expect(queryClient.getQueryData(key("bob"))).toEqual(pages);
});

test("a change of a document reaches its readers, a deletion its bookmarks and notes too", async () => {
  const keys = [
    ["reader-document", "x", "doc"],
    ["reader-document", "x", "other"],
    ["ebook-bookmarks", "doc"],
    ["notes"],
  ];
  for (const key of keys) queryClient.setQueryData(["mobile", ...key], "data");
  const stale = () => keys.map((key) => isStale(...key));

  // A plain change marks the reader entry of this document only, not that of "other".
  await invalidateManagedContentData(queryClient, { id: "doc", kind: "document" });
  expect(stale()).toEqual([true, false, false, false]);
  // The first mark is still there from the change above; the deletion adds the bookmarks and the
  // notes.
  await invalidateManagedContentData(queryClient, { id: "doc", kind: "document" }, "delete");
  expect(stale()).toEqual([true, false, true, true]);
});

test("a read from before a change ends with it where nobody looks", async () => {
  const queryKey = ["mobile", "notes"];
  queryClient.setQueryData(queryKey, "old");
  // Replaced by the real resolver once the read starts, so the test decides when the old reply
  // arrives.
  let answer = (_reply: string) => {};
  const queryFn = () => new Promise<string>((resolve) => (answer = resolve));
  // Without the staleTime of 0, the entry just written would count as fresh and no read would
  // begin.
  void queryClient.prefetchQuery({ queryKey, queryFn, staleTime: 0 });
  queryClient.setQueryData(queryKey, "new");
  const refreshed = invalidateStudyData(queryClient);
  // The reply comes after the invalidation has begun. It must not overwrite "new", and the mark
  // must stay so that the next look reads again.
  answer("old");
  await refreshed;
  expect([queryClient.getQueryData(queryKey), isStale("notes")]).toEqual(["new", true]);
});

test("changed learning settings refresh the screens in view and those behind them", async () => {
  const load = jest.fn(async ({ queryKey }: { queryKey: readonly unknown[] }) => queryKey[1]);
  // The subscription puts "learn" on screen, while "home" is cached with nobody watching. An
  // ordinary invalidation would load only the first again.
  const inView = new QueryObserver(queryClient, { queryKey: ["mobile", "learn"], queryFn: load });
  const close = inView.subscribe(() => {});
  for (const key of ["home", "learn"])
    await queryClient.fetchQuery({ queryKey: ["mobile", key], queryFn: load });
  // Forgets the first loads, so the calls counted below are those of the refresh.
  load.mockClear();

  await invalidateLearningSettings(queryClient);

  // Sorted, because the order of the two loads does not matter; each must happen exactly once.
  expect(load.mock.calls.map(([{ queryKey }]) => queryKey[1]).sort()).toEqual(["home", "learn"]);
  close();
});
