/*
 * Runs the library and upload hooks against a fake server. The tests check which lists a choice
 * asks for and with which filters, how several replies become one page, and what a deletion does
 * to lists already in the cache. The fake server is set up before a hook is rendered, because the
 * first render starts the requests.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "@/server/data/fake-server";
import { useDeleteManagedContentMutation, useMobileManagedContentQuery } from "./own/queries";
import { useMobileLibraryQuery } from "./queries";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));
// The delete hook calls `releasePlayback` on success, so one that does nothing is enough.
jest.mock("@/playback/player/playback-provider", () => ({ usePlayback: () => ({ releasePlayback() {} }) }));

const choice = { level: "B1-B2", language: "英语" };
/**
 * What `choice` becomes in a catalogue request: the range is split into its levels and the
 * language gets its English name. `query` is not listed, because the comparison treats an
 * undefined key like a missing one.
 */
const catalogue = { language: "english", levels: ["B1", "B2"], tags: [] };

type Choice = { filter: string } & Partial<Parameters<typeof useMobileLibraryQuery>[0]>;
type Filters = Record<string, unknown>;

// The order of the requests counts, as the calls are compared as an array. In the music row the
// tags "news" and "music" go out as "music", "news": the filter's own tag comes first and is not
// repeated.
test.each<[string, Choice, [path: string, filters: Filters][]]>([
  [
    "everything",
    { filter: "all" },
    [
      ["episodes.list", { ...catalogue, type: "video", visible: true }],
      ["episodes.list", { ...catalogue, type: "audio", visible: true }],
      ["episodes.list", { ...catalogue, type: "book", visible: true }],
      ["documents.listVisible", catalogue],
    ],
  ],
  [
    "music with tags and a search",
    { filter: "music", search: " sea ", tags: ["news", "music"] },
    [
      [
        "episodes.list",
        { ...catalogue, query: "sea", tags: ["music", "news"], type: "audio", visible: true },
      ],
    ],
  ],
  [
    "short texts of any level",
    { filter: "reading", level: "全部" },
    [
      [
        "documents.listVisible",
        { ...catalogue, levels: undefined, types: ["document", "article", "web_page", "pasted_text"] },
      ],
    ],
  ],
])("%s comes from its own lists", async (_, filter, requests) => {
  const calls = fakeServer({});
  const { result } = renderWithCache(() => useMobileLibraryQuery({ ...choice, ...filter }));
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
  expect(calls).toEqual(
    requests.map(([path, filters]) => ({
      path,
      input: expect.objectContaining({ filters, limit: 20, page: 1 }),
    })),
  );
});

// The expected types stand in call order, episodes before documents. For "all" both lists are
// asked, with no type to narrow them.
test.each([
  ["podcast", { "favorites.listEpisodes": "audio" }],
  ["reading", { "favorites.listDocuments": "document" }],
  ["book", { "favorites.listEpisodes": "book", "favorites.listDocuments": "book" }],
  ["all", { "favorites.listEpisodes": undefined, "favorites.listDocuments": undefined }],
])("favorites of type %s", async (contentType, types) => {
  const calls = fakeServer({});
  const { result } = renderWithCache(() =>
    useMobileLibraryQuery({ ...choice, filter: "favorites", contentType }),
  );
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
  expect(calls.map(({ path, input }) => [path, input?.type])).toEqual(Object.entries(types));
});

test("a list goes on while any of its parts does, in the order of the parts", async () => {
  // At 20 rows a page, 21 audiobooks need a second page while the single book does not. The second
  // page still asks both lists, and the documents answer with an empty one.
  fakeServer({
    "episodes.list": ({ page }) => ({ list: [{ title: `Audiobook ${page}` }], total: 21 }),
    "documents.listVisible": ({ page }) => ({ list: page === 1 ? [{ title: "Book" }] : [], total: 1 }),
  });
  const { result } = renderWithCache(() => useMobileLibraryQuery({ ...choice, filter: "book" }));
  await waitFor(() => expect(result.current.hasNextPage).toBe(true));
  await result.current.fetchNextPage();
  await waitFor(() => expect(result.current.hasNextPage).toBe(false));
  expect(result.current.data?.pages.map(({ items }) => items.map(({ title }) => title))).toEqual([
    ["Audiobook 1", "Book"],
    ["Audiobook 2"],
  ]);
});

test("own uploads stay stale while one is in work, and a deleted one leaves its owner's list at once", async () => {
  // The fake list reads this at the time of the call, so changing it later changes what the next
  // read returns.
  let status = "processing";
  fakeServer({
    "episodes.listMine": () => ({ list: [{ id: "e", title: "E", processingWorkflow: { status } }] }),
    "documents.listMine": () => ({ list: [{ id: "e", title: "D" }] }),
  });
  const { result, queryClient } = renderWithCache(() => ({
    uploads: useMobileManagedContentQuery("", "all", true, "ada"),
    remove: useDeleteManagedContentMutation("ada"),
  }));
  await waitFor(() => expect(result.current.uploads.isSuccess).toBe(true));
  expect(result.current.uploads.isStale).toBe(true);
  status = "succeeded";
  await result.current.uploads.refetch();
  await waitFor(() => expect(result.current.uploads.isStale).toBe(false));

  // The key of the same list for another owner. It must match the shape that the upload query
  // builds when no tags are chosen.
  const others = ["mobile", "managed-content", "", "all", "bob"];
  queryClient.setQueryData(others, result.current.uploads.data);
  // From here the episode list never answers, so the row can only vanish through the change made
  // in the cache, not through a new read.
  fakeServer({ "episodes.listMine": () => new Promise(() => {}) });
  // Not awaited, because the success handler returns the refresh of the lists, which may wait for
  // the read that never ends.
  void result.current.remove.mutateAsync({ id: "e", kind: "episode" });
  const kinds = () =>
    result.current.uploads.data?.pages.flatMap(({ items }) => items.map(({ kind }) => kind));
  // Both uploads have the id "e", so this also shows that a deletion goes by kind as well as id.
  await waitFor(() => expect(kinds()).toEqual(["document"]));
  expect(queryClient.getQueryData(others)).toMatchObject({ pages: [{ items: [{}, {}] }] });
});
