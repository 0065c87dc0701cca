/*
 * Runs LearningActivityManager against an in-memory store, a mocked submit and a clock that the
 * tests move by hand, and checks what is sent and what stays stored. Each manager test goes the
 * same way: start the app, start a session, add activity, let pending promises settle, then look
 * at the submit calls or the stored sessions. The last test needs no manager and gives
 * parseStoredSessions its text directly.
 */
import { noActivity, parseStoredSessions } from "./learning-activity";
import { LearningActivityManager } from "./learning-activity-manager";

/**
 * One minute before midnight UTC: 30 seconds later it is still 1 January, 60 seconds later it is
 * exactly the start of 2 January.
 */
const evening = Date.UTC(2026, 0, 1, 23, 59);

async function startApp(submit: jest.Mock, localDay?: (time: Date) => string) {
  // Each call has its own store and its own session count, so nothing passes from one test to the
  // next.
  const store = new Map<string, string>();
  let ids = 0;
  const manager = new LearningActivityManager({
    createSessionId: () => `session ${++ids}`,
    storageKey: "key",
    storage: {
      getItem: async (key) => store.get(key),
      setItem: async (key, text) => void store.set(key, text),
    },
    submit,
    localDay,
  });
  await manager.load();
  return { manager, stored: () => JSON.parse(store.get("key") ?? "null")?.sessions };
}

beforeEach(() =>
  jest.useFakeTimers({ now: evening, doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] }),
);
/**
 * Resolves after the promise callbacks already queued have run. It works under the fake clock
 * because setImmediate is left real.
 */
const quiet = () => new Promise(setImmediate);

test("only whole seconds are sent, and a failed checkpoint goes first, unchanged", async () => {
  const submit = jest.fn().mockRejectedValueOnce(new Error("No network"));
  const { manager, stored } = await startApp(submit);
  const session = manager.startSession("ann");
  // 0.6 rounds down to 0 whole seconds, so this flush has nothing to send.
  session.add({ listeningSeconds: 0.6 });
  await session.flush();
  expect(submit).not.toHaveBeenCalled();

  // The fractions add up to 1.2, which is sent as 1. The negative and the infinite amount both
  // count as 0.
  session.add({ listeningSeconds: 0.6, readingWords: -5, readingSeconds: Number.POSITIVE_INFINITY });
  await session.flush();
  // The checkpoint of 1 second has just failed and is pending. This flush must repeat it as it was
  // and only then send 3, the whole part of 3.2, under sequence 2.
  session.add({ listeningSeconds: 2 });
  await session.flush({ throwOnError: true });
  const first = {
    sequence: 1,
    listeningSeconds: 1,
    readingWords: 0,
    readingSeconds: 0,
    utcDate: "2026-01-01",
  };
  const sent = submit.mock.calls.map(([checkpoint]) => checkpoint);
  expect(sent).toMatchObject([first, first, { sequence: 2, listeningSeconds: 3 }]);

  // Only the fraction of 0.2 seconds is left, so stopping sends no fourth checkpoint and the
  // session leaves the store.
  session.stop();
  await quiet();
  expect(submit).toHaveBeenCalledTimes(3);
  expect(stored()).toEqual([]);
});

test("what is heard behind a locked screen is stored, though no timer runs there", async () => {
  const { manager, stored } = await startApp(jest.fn());
  const session = manager.startSession("ann");
  // A new session writes by itself.
  await quiet();
  session.add({ listeningSeconds: 2 });
  // Setting the time moves the clock but fires no timer, so the second add must itself lead to the
  // write.
  jest.setSystemTime(evening + 30_000);
  session.add({ listeningSeconds: 2 });
  await quiet();
  expect(stored()).toMatchObject([{ totals: { listeningSeconds: 4 } }]);
});

test("activity after midnight counts for the new day", async () => {
  const submit = jest.fn();
  const { manager } = await startApp(submit);
  const session = manager.startSession("ann");
  await quiet();
  session.add({ readingSeconds: 1 });
  // Midnight falls between the two adds. The second opens a total of its own: 1 second stays with
  // the old day, and the new day gets 2, not 3.
  jest.setSystemTime(evening + 60_000);
  session.add({ readingSeconds: 2 });
  session.stop();
  await quiet();
  expect(submit.mock.calls.map(([{ utcDate, readingSeconds }]) => [utcDate, readingSeconds])).toEqual([
    ["2026-01-01", 1],
    ["2026-01-02", 2],
  ]);
});

test("who studies past midnight keeps the mark of both days", async () => {
  const submit = jest.fn();
  const inShanghai = (time: Date) => new Date(time.getTime() + 8 * 3_600_000).toISOString().slice(0, 10);
  const { manager } = await startApp(submit, inShanghai);
  // 16:00 UTC is 00:00 in Shanghai. Both adds fall on 1 January in UTC, so only the local day can
  // part them.
  const midnight = Date.UTC(2026, 0, 1, 16);
  jest.setSystemTime(midnight - 1000);
  const session = manager.startSession("ann");
  await quiet();
  session.add({ readingSeconds: 1 });
  jest.setSystemTime(midnight + 1000);
  session.add({ readingSeconds: 2 });
  session.stop();
  await quiet();
  expect(submit.mock.calls.map(([{ activityAt, readingSeconds }]) => [activityAt, readingSeconds])).toEqual([
    [new Date(midnight - 1000).toISOString(), 1],
    [new Date(midnight + 1000).toISOString(), 2],
  ]);
});

test("of what an earlier run has stored, the readable and recent sessions are taken up", () => {
  // Without lastActivityAt, noon of utcDate stands in. "old" is then 8.5 days old on 10 January,
  // past the limit of seven, while this one is 1.5 days old.
  const session = { sessionId: "a", ownerId: "ann", utcDate: "2026-01-08", sequence: 2 };
  const sessions = [
    session,
    { ...session, sessionId: "old", utcDate: "2026-01-01" },
    { ...session, sessionId: "nobody's", ownerId: undefined },
    {
      ...session,
      sessionId: "b",
      lastActivityAt: "2026-01-09T00:00:00.000Z",
      totals: { readingWords: 7, x: 1 },
    },
  ];
  const parse = (state: unknown) =>
    parseStoredSessions(JSON.stringify(state), new Date("2026-01-10T00:00:00Z"));
  // What a stored session lacks is filled with these values. An unknown total such as x is
  // dropped, and the totals not named become 0.
  const taken = { stopped: false, pending: null, acknowledged: noActivity(), totals: noActivity() };
  expect(parse({ version: 1, sessions })).toEqual([
    { ...session, ...taken, lastActivityAt: "2026-01-08T12:00:00.000Z" },
    { ...sessions[3], ...taken, totals: { ...noActivity(), readingWords: 7 } },
  ]);
  expect(parse({ version: 2, sessions })).toEqual([]);
  expect(parseStoredSessions("{", new Date())).toEqual([]);
});
