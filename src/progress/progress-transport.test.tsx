import { act, renderHook, waitFor } from "@testing-library/react-native";
import { AppState } from "react-native";
import type { LearningActivityCheckpoint } from "@/study/activity/learning-activity";

let server: Awaited<ReturnType<typeof startServer>>;

// The client reads its server's address when it is loaded, so it is loaded once the server stands.
const load = () => ({
  ...(require("@/server/session/session") as typeof import("@/server/session/session")),
  ...(require("@/server/session/sign-in") as typeof import("@/server/session/sign-in")),
  ...(require("@/server/session/auth-client") as typeof import("@/server/session/auth-client")),
  ...(require("@/study/activity/learning-activity-submission") as typeof import("@/study/activity/learning-activity-submission")),
  ...(require("./progress-queue-instance") as typeof import("./progress-queue-instance")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
  AppState.currentState = "active";
});
afterAll(() => server.close());

async function signIn(email: string) {
  await act(async () => {
    await app.sendEmailOtp(email, "en-US");
    await app.verifyEmailOtp(email, server.codes.get(email) ?? "");
  });
  const { data } = await app.authClient.getSession();
  return data?.user.id ?? "";
}

test("queued work reaches the server under its owner's session only", async () => {
  const [episode] = server.world.catalogue.episodes;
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
  const saved = (ownerId: string) => server.world.progress[ownerId]?.map(({ positionMs }) => positionMs);

  await expect(app.submitLearningActivityCheckpoint(checkpoint, "anyone")).rejects.toThrow(
    "Learning activity requires its owner's session",
  );
  const ann = await signIn("ann@example.com");
  const sync = renderHook((ownerId: string) => app.useMediaProgressSync(ownerId), { initialProps: ann });
  app.recordMediaProgress(ann, position(1000), null);
  await waitFor(() => expect(saved(ann)).toEqual([1000]));
  await app.submitLearningActivityCheckpoint(checkpoint, ann);
  await app.submitLearningActivityCheckpoint(checkpoint, ann);
  expect(server.world.activity[ann]).toEqual([checkpoint]);

  await act(() => app.clearSession());
  const ben = await signIn("ben@example.com");
  app.recordMediaProgress(ann, position(2000), null);
  await expect(app.submitLearningActivityCheckpoint(checkpoint, ann)).rejects.toThrow(
    "Learning activity belongs to another account",
  );
  sync.rerender(ben);
  app.recordMediaProgress(ben, position(3000), null);
  await waitFor(() => expect(saved(ben)).toEqual([3000]));
  expect(saved(ann)).toEqual([1000]);
  expect(await app.pendingMediaProgress(ann, "episode", position(0).episodeId)).toMatchObject(position(2000));

  await act(() => app.clearSession());
  await signIn("ann@example.com");
  sync.rerender(ann);
  await waitFor(() => expect(saved(ann)).toEqual([2000]));
  sync.unmount();
});

test("a silent server does not keep the phone's few connections", async () => {
  const ann = await signIn("ann@example.com");
  const signals: (AbortSignal | null | undefined)[] = [];
  const answered = jest.spyOn(globalThis, "fetch").mockImplementation((_, options) => {
    signals.push(options?.signal);
    return new Promise(() => {});
  });
  jest.useFakeTimers();
  const sending = expect(app.submitLearningActivityCheckpoint({} as never, ann)).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(60_000);
  await sending;
  expect(signals.map((signal) => signal?.aborted)).toEqual([true]);
  jest.useRealTimers();
  answered.mockRestore();
});
