/*
 * Checks the requests that the note hooks send, against a fake server that records its calls. The
 * first test covers paging, filters and sorting, the second when the learner's own notes are
 * written.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "@/server/data/fake-server";
import { useMobileNotesQuery, useUpdateNoteMutation } from "./notes";

// No navigation runs in the test, so the screen is said to be in focus.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

test("due words come in the order of their reviews, sentences newest first", async () => {
  // A total of 21 is one more than a page of 20, so the words have a next page although the reply
  // holds a single row.
  const calls = fakeServer({ "vocabulary.list": () => ({ list: [{ word: "pier" }], total: 21 }) });
  const { result } = renderWithCache(() => [
    useMobileNotesQuery({
      itemType: "vocabulary",
      search: " pier ",
      filters: { learningStatuses: ["new", "learning"], reviewDue: true, type: "word" },
    }),
    useMobileNotesQuery({
      itemType: "sentence",
      search: " ",
      filters: { learningStatuses: [], reviewDue: false },
    }),
  ]);
  await waitFor(() => expect(result.current.map(({ isSuccess }) => isSuccess)).toEqual([true, true]));
  expect(result.current.map(({ hasNextPage }) => hasNextPage)).toEqual([true, false]);
  // The statuses go out in another order than they were given, and the search is trimmed. A blank
  // search and an empty choice leave no filter at all.
  expect(calls).toEqual([
    {
      path: "vocabulary.list",
      input: {
        filters: { learningStatuses: ["learning", "new"], reviewDue: true, type: "word", word: "pier" },
        limit: 20,
        page: 1,
        sort: [{ orderBy: "nextReviewAt", order: "asc" }],
      },
    },
    {
      path: "sentences.list",
      input: { filters: {}, limit: 20, page: 1, sort: [{ orderBy: "createdAt", order: "desc" }] },
    },
  ]);
});

test.each([
  ["replace whatever is stored", undefined, ["vocabulary.get", "vocabulary.update"]],
  ["give way to others that the learner has not seen", "an older text", ["vocabulary.get"]],
])("the learner's own notes %s", async (_, seen, paths) => {
  // The stored text differs from both "mine" and "an older text", so with `seen` given the save
  // must stop after reading.
  const stored = { id: "n1", word: "pier", learningStatus: "new", notes: "from another device" };
  const calls = fakeServer({ "vocabulary.get": () => stored });
  const { result } = renderWithCache(() => useUpdateNoteMutation());
  await result.current.mutateAsync({ id: "n1", itemType: "vocabulary", notes: "mine", seen });
  expect(calls.map(({ path }) => path)).toEqual(paths);
});
