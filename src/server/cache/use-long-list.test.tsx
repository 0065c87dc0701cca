/*
 * Loads five pages, then checks which are read again on a refetch and after scrolling back.
 */
import { act, waitFor } from "@testing-library/react-native";
import { renderWithCache } from "../data/fake-server";
import { useLongList } from "./use-long-list";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

test("a long list that is read anew asks for the pages in view, and for others as the learner comes to them", async () => {
  let reading = "first";
  const asked: number[] = [];
  const load = async (page: number) => {
    asked.push(page);
    return { items: [{ id: `${page}`, reading }], nextPage: page < 9 ? page + 1 : undefined };
  };
  const { result } = renderWithCache(() => useLongList({ queryKey: ["words"], name: "words", load }));
  const settled = () => waitFor(() => expect(result.current.isFetching).toBe(false));
  const shown = () => result.current.data?.pages.map(({ items: [row] }) => row?.reading);
  await settled();
  for (const _ of [2, 3, 4, 5]) await act(() => result.current.fetchNextPage());
  const show = (row: number) => act(() => result.current.onSeen({ viewableItems: [{ index: row }] }));

  // The page seen is worked out from the row index and the page size, not from the one-row pages
  // here: row 65 counts as page 4, and it and the next are read.
  await show(65);
  asked.length = 0;
  reading = "second";
  await act(() => result.current.refetch());
  expect(asked).toEqual([4, 5]);

  // Pages 2 and 3 were only kept, so seeing them starts another refetch by itself; page 1 stays
  // "first".
  await show(25);
  await waitFor(() => expect(shown()).toEqual(["first", "second", "second", "second", "second"]));
  expect(asked).toEqual([4, 5, 2, 3]);
});
