/*
 * Runs the paging helpers against a real query observer whose answers are released by hand.
 * `openList` returns once page 1 is loaded; a test then presses, takes the waiting read with
 * `next`, and answers or refuses it. Whatever stays in `reads` was asked for but not taken.
 */
import { InfiniteQueryObserver, QueryClient } from "@tanstack/react-query";
import { hasListFailed, loadNextPage } from "./paged-list";

/** A list of three pages. Each read waits for its answer, and says which edition of the list it saw. */
async function openList() {
  const reads: { page: number; answer: () => void; refuse: () => void }[] = [];
  let edition = 1;
  const list = new InfiniteQueryObserver(new QueryClient(), {
    queryKey: ["list"],
    retry: false,
    gcTime: Number.POSITIVE_INFINITY,
    initialPageParam: 1,
    getNextPageParam: (_last: string, all) => (all.length < 3 ? all.length + 1 : undefined),
    queryFn: ({ pageParam: page }) =>
      new Promise<string>((resolve, reject) => {
        // The edition is looked up on answering, not on asking, so a change made while a read
        // waits shows in its row.
        const answer = () => resolve(`${page} of edition ${edition}`);
        reads.push({ page, answer, refuse: () => reject(new Error("lost")) });
      }),
  });
  // The observer starts reading page 1 only when something subscribes.
  list.subscribe(() => {});
  const next = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    const read = reads.shift();
    if (!read) throw new Error("Nothing was asked for");
    return read;
  };
  (await next()).answer();
  await new Promise((resolve) => setTimeout(resolve));
  const now = () => list.getCurrentResult();
  return { now, next, reads, pages: () => now().data?.pages, change: () => edition++ };
}

test("a press during a refresh keeps its news and then loads the next page", async () => {
  const { now, next, pages, change } = await openList();
  const refresh = now().refetch();
  const refreshed = await next();
  // Joins the running refresh, which still yields one page, so `loadNextPage` asks again and page
  // 2 becomes the next read.
  const pressed = loadNextPage(now());
  change();
  refreshed.answer();
  await refresh;
  (await next()).answer();
  await pressed;
  expect(pages()).toEqual(["1 of edition 2", "2 of edition 2"]);
});

test("a double press loads one page", async () => {
  const { now, next, reads, pages } = await openList();
  // Both presses saw one page and share one read. That makes two, so neither asks again, although
  // page 3 is still to come.
  const presses = [loadNextPage(now()), loadNextPage(now())];
  (await next()).answer();
  await Promise.all(presses);
  expect([pages()?.length, reads]).toEqual([2, []]);
});

test("a page that fails is asked for once, keeps the rows, and is no failure of the list", async () => {
  const { now, next, reads, pages } = await openList();
  const pressed = loadNextPage(now());
  (await next()).refuse();
  // `fetchNextPage` reports the refusal in its result instead of throwing, so this wait ends
  // normally.
  await pressed;
  expect([pages()?.length, reads, now().isError, hasListFailed(now())]).toEqual([1, [], true, false]);
  const again = loadNextPage(now());
  (await next()).answer();
  await again;
  expect([pages()?.length, now().isError]).toEqual([2, false]);
});
