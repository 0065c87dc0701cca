/*
 * Checks that a dictionary failure reaches the result of the look-up hook even if nobody has read
 * the error flag before it happened. A fake server answers the context and refuses the dictionary.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, refusedWith, renderWithCache } from "@/server/data/fake-server";
import { useWordLookup } from "./use-word-lookup";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));
// The session must not be pending, or the hook would never ask the dictionary.
jest.mock("@/server/session/auth-client", () => ({
  authClient: { useSession: () => ({ data: { user: { id: "u" } }, isPending: false }) },
  readStoredCookie: () => "",
}));

test("a failure that comes before the sheet has risen is there once it draws its content", async () => {
  fakeServer({
    "skills.wordContext": () => ({ results: [{ contextDictionaryId: "c", translation: "渡轮" }] }),
    "dictionary.lookup": () => {
      throw refusedWith("INTERNAL_SERVER_ERROR");
    },
  });
  const word = { word: "ferry", sentence: "The ferry.", source: { episodeId: "e" } };
  const languages = { sourceLanguage: "en", translationLanguage: "zh-Hans" };
  const { result, queryClient } = renderWithCache(() =>
    useWordLookup({ ...word, ...languages }, { contextFirst: true, full: true }),
  );
  const failed = { predicate: ({ state }: { state: { status: string } }) => state.status === "error" };
  // Waiting on the cache leaves the hook's isError unread until the failure is there, as with a
  // sheet that draws its content late.
  await waitFor(() => expect(queryClient.getQueryCache().findAll(failed)).toHaveLength(1));
  await waitFor(() => expect(result.current.dictionary?.isError).toBe(true));
});
