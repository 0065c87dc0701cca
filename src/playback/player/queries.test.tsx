/*
 * Checks that a position recorded while the episode's request is being answered decides where
 * playback resumes, although the reply itself carries no progress.
 */
import { recordMediaProgress } from "@/progress/progress-queue-instance";
import { fakeServer } from "@/server/data/fake-server";
import { loadPlaybackData } from "./queries";

test("an episode's record comes with the place that the learner has got to meanwhile", async () => {
  const position = { kind: "episode", episodeId: "pilot", positionMs: 21_500, progressPercent: 16 } as const;
  fakeServer({
    "episodes.get": ({ id }) => {
      recordMediaProgress("ann", position, null);
      return { id };
    },
  });
  const playback = await loadPlaybackData("pilot", new AbortController().signal, "ann");
  expect(playback.resumePositionMs).toBe(21_500);
});
