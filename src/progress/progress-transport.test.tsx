/** @jest-environment-options { "localServer": true } */
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { AppState } from "react-native";
import { authClient } from "@/server/session/auth-client";
import { clearSession } from "@/server/session/session";
import { sendEmailOtp, verifyEmailOtp } from "@/server/session/sign-in";
import type { LearningActivityCheckpoint } from "@/study/activity/learning-activity";
import { submitLearningActivityCheckpoint } from "@/study/activity/learning-activity-submission";
import { pendingMediaProgress, recordMediaProgress, useMediaProgressSync } from "./progress-queue-instance";

// No phone reports its state in a test, so the app is put in the foreground by hand.
AppState.currentState = "active";

/**
 * Signs in with the code that the local server noted for the address and returns the user id of
 * the new session, or an empty string if there is none.
 */
async function signIn(email: string) {
  await act(async () => {
    await sendEmailOtp(email, "en-US");
    await verifyEmailOtp(email, localServer.codes.get(email) ?? "");
  });
  const { data } = await authClient.getSession();
  return data?.user.id ?? "";
}

test("queued work reaches the server under its owner's session only", async () => {
  const [episode] = localServer.world.catalogue.episodes;
  const position = (positionMs: number) =>
    ({ kind: "episode", episodeId: episode?.id ?? "", positionMs, progressPercent: 5 }) as const;
  const checkpoint: LearningActivityCheckpoint = {
    listeningSeconds: 30,
    readingSeconds: 0,
    readingWords: 0,
    sequence: 1,
    sessionId: "one",
    activityAt: "2026-01-01T10:00:00.000Z",
    utcDate: "2026-01-01",
  };
  const saved = (ownerId: string) => localServer.world.progress[ownerId]?.map(({ positionMs }) => positionMs);

  // Nobody is signed in yet, so the checkpoint is refused whichever owner it names.
  await expect(submitLearningActivityCheckpoint(checkpoint, "anyone")).rejects.toThrow(
    "Learning activity requires its owner's session",
  );
  const ann = await signIn("ann@example.com");
  const sync = renderHook((ownerId: string) => useMediaProgressSync(ownerId), { initialProps: ann });
  recordMediaProgress(ann, position(1000), null);
  await waitFor(() => expect(saved(ann)).toEqual([1000]));
  await submitLearningActivityCheckpoint(checkpoint, ann);
  // The same session id and sequence are sent twice on purpose: the repeat has to succeed and
  // still leave a single record.
  await submitLearningActivityCheckpoint(checkpoint, ann);
  expect(localServer.world.activity[ann]).toEqual([checkpoint]);

  await act(() => clearSession());
  const ben = await signIn("ben@example.com");
  // Queued for Ann while the session is Ben's and the sync still runs for Ann, so it has to wait
  // and not go out under Ben's name.
  recordMediaProgress(ann, position(2000), null);
  await expect(submitLearningActivityCheckpoint(checkpoint, ann)).rejects.toThrow(
    "Learning activity belongs to another account",
  );
  sync.rerender(ben);
  recordMediaProgress(ben, position(3000), null);
  // Waiting for Ben's 3000 first shows that the sync has been sending, so Ann's unchanged 1000
  // below is not just a check made too early.
  await waitFor(() => expect(saved(ben)).toEqual([3000]));
  expect(saved(ann)).toEqual([1000]);
  expect(await pendingMediaProgress(ann, "episode", position(0).episodeId)).toMatchObject(position(2000));

  await act(() => clearSession());
  await signIn("ann@example.com");
  sync.rerender(ann);
  // Ann's waiting 2000 goes out once her session is back. It replaces the 1000, as the server
  // keeps one position for the episode.
  await waitFor(() => expect(saved(ann)).toEqual([2000]));
  sync.unmount();
});

test("a silent server does not keep the phone's few connections", async () => {
  const ann = await signIn("ann@example.com");
  const signals: (AbortSignal | null | undefined)[] = [];
  // The promise never settles, so only the caller's own time limit can end the request.
  const answered = jest.spyOn(globalThis, "fetch").mockImplementation((_, options) => {
    signals.push(options?.signal);
    return new Promise(() => {});
  });
  // Switched on after the sign-in, whose requests run on real timers.
  jest.useFakeTimers();
  // The expectation is attached before the clock moves; otherwise the rejection would come with
  // nobody handling it.
  const sending = expect(submitLearningActivityCheckpoint({} as never, ann)).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(60_000);
  await sending;
  // A single entry also shows that the request was not tried again within the minute.
  expect(signals.map((signal) => signal?.aborted)).toEqual([true]);
  jest.useRealTimers();
  answered.mockRestore();
});
