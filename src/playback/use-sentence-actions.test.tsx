/*
 * Saves two lines at overlapping times against a fake server whose answers the test releases by
 * hand. The second line is answered first and fails, then the first succeeds, which shows that the
 * success is still recorded and does not hide the failure.
 */
import { act, waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "@/server/data/fake-server";
import type { PlaybackData } from "./player/playback-data";
import { playbackNotesQuery } from "./player/queries";
import { playbackNotesFrom } from "./records/playback-cues";
import { useSentenceActions } from "./use-sentence-actions";

jest.mock("@/server/session/auth-client", () => ({
  authClient: { useSession: () => ({ data: { user: { id: "u" } } }) },
  readStoredCookie: () => "",
}));

const cue = (text: string) => ({ text, startMs: 0, endMs: 1000, translation: null, savedSentenceId: null });
const data = {
  episodeId: "e",
  title: "Episode",
  subtitleCues: [cue("One."), cue("Two.")],
} as unknown as PlaybackData;

test("each line is saved once, beside the others, and is marked before the lists are read again", async () => {
  // One resolver for each request that has arrived, so its length also counts the requests.
  const answers: (() => void)[] = [];
  const calls = fakeServer({
    "sentences.create": async ({ text }) => {
      await new Promise<void>((resolve) => answers.push(resolve));
      if (text === "Two.") throw new Error("Refused");
      return { id: `saved ${text}` };
    },
  });
  const { result, queryClient } = renderWithCache(() =>
    useSentenceActions({ data, sourceLanguage: "en", translationLanguage: "zh-Hans", activate: () => {} }),
  );
  const { queryKey } = playbackNotesQuery("e", "u");
  // The saved mark is written to this cache entry, so its key needs the episode and the user of
  // the mocked session.
  queryClient.setQueryData(queryKey, playbackNotesFrom([], []));
  // The lists take their time.
  queryClient.invalidateQueries = () => new Promise(() => {});

  // The calls of one moment travel together and would be answered together.
  for (const index of [0, 1]) {
    act(() => result.current.toggleSaved(index));
    // This press comes while the first save is still open and must send nothing.
    act(() => result.current.toggleSaved(index));
    await waitFor(() => expect(answers).toHaveLength(index + 1));
  }
  expect(calls.map(({ input }) => input?.text)).toEqual(["One.", "Two."]);

  answers[1]?.();
  await waitFor(() => expect(result.current.status).toBe("sentenceNotSaved"));
  answers[0]?.();
  await waitFor(() =>
    expect([...(queryClient.getQueryData(queryKey)?.savedSentences.values() ?? [])]).toEqual(["saved One."]),
  );
  // The success that came later must leave the failure showing.
  expect(result.current.status).toBe("sentenceNotSaved");
});
