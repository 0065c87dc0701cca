/*
 * Tests the sync together with a real queue, over a store that is a plain map and a server that is
 * one mocked `save`. `startApp` wires them up and starts the sync for ann; each test puts the
 * result into the shared `app`, which `afterEach` stops. Saves fail by default, so positions stay
 * queued until a test gives the mock an answer. The tests then look at the stored text, the calls
 * of `save` and the query cache. Since real timers are used, `settle` has to pass before the
 * results of a flush can be expected.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query";
import { playedSummary, readSummary } from "@/server/data/content-records";
import { type SavedProgress, weighProgress } from "../../local-server/rules/weigh-progress";
import type { MediaProgressItem } from "./media-progress-item";
import { MediaProgressQueue } from "./media-progress-queue";
import { MediaProgressSync } from "./media-progress-sync";
import { type ReaderProgressSession, readerDocumentKey } from "./progress-version";
import { subscribeReaderProgressConflict } from "./reader-conflicts";

/**
 * In ascending order as text too, which is how the sync compares versions.
 */
const versions = [
  "2026-01-01T00:00:00.000Z",
  "2026-01-02T00:00:00.000Z",
  "2026-01-03T00:00:00.000Z",
] as const;
/**
 * Written out and not taken from the code, so a changed key, which would orphan positions already
 * stored, fails here.
 */
const storeKey = "brimvex.media-progress.v1:ann";
/**
 * The two records that a player may show an episode from: the server's, and that of the copy on
 * the device.
 */
const playbackKey = ["mobile", "playback", "pilot", "ann"];
const copyKey = ["mobile", "offline-downloads", "ann", "episode", "pilot"];

const episode = (positionMs: number) =>
  ({ kind: "episode", episodeId: "pilot", positionMs, progressPercent: 40 }) satisfies MediaProgressItem;
const page = (sectionOffset: number) =>
  ({ kind: "document", documentId: "novel", percent: 12, sectionOffset }) satisfies MediaProgressItem;

/**
 * The default message is the one that marks a progress conflict. With another message the same
 * code means some other conflict.
 */
const conflict = (message = "Learning progress changed on another device") =>
  Object.assign(new Error(message), { data: { code: "CONFLICT" } });

const wait = () => new Promise((resolve) => setTimeout(resolve, 5));
/** On a busy machine the first wait may end before a timer that was set meanwhile; the second cannot. */
const settle = () => wait().then(wait);

/**
 * A test that passes the `store` of an earlier app restarts on what that one left; `stored` then
 * has no effect. By the time this returns, the first flush has had its time.
 */
async function startApp(stored: unknown = [], store = new Map([[storeKey, JSON.stringify(stored)]])) {
  // Each app counts from 1 again, and a single digit completes the id, so its UUID shape holds for
  // nine ids.
  let ids = 0;
  // A mock, so that a test can make exactly one write fail with `mockRejectedValueOnce`.
  const write = jest.fn(async (key: string, text: string) => void store.set(key, text));
  const queue = new MediaProgressQueue(
    { read: async (key) => store.get(key), write },
    () => `00000000-0000-4000-8000-00000000000${++ids}`,
  );
  // Serves episodes and documents alike, so its calls show the order across both kinds.
  const save = jest.fn(
    async (_item: MediaProgressItem): Promise<{ updatedAt?: string; percent?: number }> => {
      throw new Error("No network");
    },
  );
  const queryClient = new QueryClient();
  const sync = new MediaProgressSync({
    queue,
    queryClient,
    connection: {
      headers: async () => ({ cookie: "ann" }),
      sessionUserId: async ({ cookie }) => cookie,
      saveEpisode: save,
      saveDocument: save,
    },
    isAuthenticated: () => true,
    appState: { isActive: () => true, subscribe: () => () => {} },
  });
  const stop = sync.start("ann");
  await settle();
  // Parses what is in the store, not what the queue has in memory.
  const queued = (): unknown => JSON.parse(store.get(storeKey) ?? "[]");
  return { store, queue, queryClient, save, sync, stop, queued, write };
}

let app: Awaited<ReturnType<typeof startApp>>;
afterEach(() => {
  app.stop();
  app.queryClient.clear();
});

test("an unreadable stored position costs only itself, and the others go on counting after a restart", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  const progressCheckpoint = { id: "3f1c9a52-6a0e-4c1b-9d57-0b8f6f1f2a11", sequence: 4 };
  // The first entry is out of range with 101 percent and must go alone. The second lends its
  // checkpoint to the next position, and the third its version.
  app = await startApp([
    { ...page(1), percent: 101 },
    { ...episode(1000), progressCheckpoint },
    // Earlier builds kept it here.
    { kind: "saved", key: "episode:pilot", updatedAt: versions[1] },
  ]);
  // The player still names the first version, yet the stored position expects the second, which
  // the old entry records as saved from here. The checkpoint keeps its id and counts on from 4 to
  // 5.
  app.sync.recordMediaProgress("ann", episode(2000), versions[0]);
  await settle();
  expect(app.queued()).toEqual([
    {
      ...episode(2000),
      expectedUpdatedAt: versions[1],
      progressCheckpoint: { ...progressCheckpoint, sequence: 5 },
    },
  ]);
  expect(warn).toHaveBeenCalledWith("Could not load pending media progress", expect.anything());
  warn.mockRestore();
});

test("a position is stored before it is sent, even when its first write failed", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  app = await startApp();
  // While the episode is being sent, a page is recorded whose write fails. The send then fails as
  // well, so that a further one follows.
  app.save.mockImplementationOnce(async () => {
    app.write.mockRejectedValueOnce(new Error("The store is full"));
    app.sync.recordMediaProgress("ann", page(1), { updatedAt: null });
    // Gives the failing write time to happen before this send ends.
    await wait();
    throw new Error("No network");
  });
  // Captures the store at the moment of the second send; looking later could not tell whether the
  // write came first.
  const storedWhenSent = new Promise((resolve) => {
    app.save.mockImplementationOnce(async () => {
      resolve(app.queued());
      return {};
    });
  });
  app.sync.recordMediaProgress("ann", episode(1000), null);
  // The page must be there although its own write failed, so the queue has written again before
  // sending.
  await expect(storedWhenSent).resolves.toMatchObject([episode(1000), page(1)]);
  expect(warn).toHaveBeenCalledWith("Could not persist pending media progress", expect.anything());
  warn.mockRestore();
});

test("a reader's own save waits until its position is stored, too", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  app = await startApp();
  // With the sync stopped, the reader's own save is the only one that can send the position.
  app.stop();
  app.write.mockRejectedValueOnce(new Error("The store is full"));
  const staged = page(1);
  app.sync.stageReaderPosition("ann", staged, { updatedAt: null });
  // Stays undefined if `save` is never called, and the expectation then fails.
  let storedWhenSent: unknown;
  const save = async () => {
    storedWhenSent = app.queued();
    return {};
  };
  await app.sync.saveStagedReaderPosition("ann", "novel", save, staged);
  expect(storedWhenSent).toMatchObject([page(1)]);
  warn.mockRestore();
});

test("what the server has leaves the store with the next pass when its removal could not be written", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  app = await startApp();
  // The write is made to fail from inside the save, when the position is already stored, so the
  // failure hits its removal.
  app.save.mockImplementationOnce(async () => {
    app.write.mockRejectedValueOnce(new Error("The store is full"));
    return { updatedAt: versions[0] };
  });
  app.sync.recordMediaProgress("ann", episode(1000), null);
  await settle();
  expect(app.queued()).toHaveLength(1);
  // A pass with a sender that delivers nothing is enough to bring the store up to date.
  await app.queue.flush("ann", new AbortController().signal, async () => null);
  expect(app.queued()).toEqual([]);
  warn.mockRestore();
});

test("after a refusal an episode's positions are ignored until the player knows a newer version", async () => {
  app = await startApp();
  // The first save succeeds and moves the server to the second version; from then on each one is
  // refused.
  app.save.mockResolvedValueOnce({ updatedAt: versions[1] }).mockRejectedValue(conflict());
  app.sync.recordMediaProgress("ann", episode(500), versions[0]);
  await settle();
  // Put into the cache only now, because the successful save has already invalidated the playback
  // record and would blur what the refusal does.
  for (const key of [playbackKey, copyKey]) app.queryClient.setQueryData(key, { subtitleCues: [] });
  app.sync.recordMediaProgress("ann", episode(1000), versions[0]);
  await settle();
  expect(app.queued()).toEqual([]);
  for (const key of [playbackKey, copyKey])
    expect(app.queryClient.getQueryState(key)?.isInvalidated).toBe(true);

  // Forgets the calls but keeps the refusing answer, so a send that should not happen would be
  // counted.
  app.save.mockClear();
  // Neither version is newer than what was known before the refusal, so a player holding one of
  // them has not seen the other device's place.
  app.sync.recordMediaProgress("ann", episode(2000), versions[0]);
  app.sync.recordMediaProgress("ann", episode(3000), versions[1]);
  await settle();
  expect(app.save).not.toHaveBeenCalled();

  app.save.mockResolvedValue({ updatedAt: versions[2] });
  // The third version shows that the player has loaded the record anew, and its positions count
  // again.
  app.sync.recordMediaProgress("ann", episode(4000), versions[2]);
  await settle();
  expect(app.save.mock.lastCall?.[0]).toMatchObject({ positionMs: 4000, expectedUpdatedAt: versions[2] });
});

test.each([
  [
    "an episode",
    async (at: number) => {
      // Each position comes from a restarted app on the same store. The old `save` moves along
      // because the simulated server lives in it, and the old sync is stopped so that only the new
      // one sends.
      const { store, save, stop } = app;
      stop();
      app = await startApp(undefined, store);
      app.save.mockImplementation(save);
      app.sync.recordMediaProgress("ann", episode(at), null);
    },
  ],
  // Each time the document is opened anew.
  ["a document", async (at: number) => app.sync.recordMediaProgress("ann", page(at), { updatedAt: null })],
])("the place in %s is saved again after the server has lost the one that it had", async (_kind, goOn) => {
  app = await startApp();
  // The server's whole memory; undefined means that it has no record of the item.
  let saved: SavedProgress | undefined;
  app.save.mockImplementation(async (item) => {
    if (weighProgress(saved, item) === "conflict") throw conflict();
    saved = { updatedAt: versions[0], progressCheckpoint: item.progressCheckpoint };
    return saved;
  });
  await goOn(1000);
  await settle();
  // The server forgets the place, while the phone may still hold the version it was given.
  saved = undefined;
  // Two positions, because the first may be spent on a refusal; by the second at the latest the
  // place has to be saved.
  for (const at of [2000, 3000]) {
    await goOn(at);
    await settle();
  }
  expect(saved).toBeDefined();
});

// The first failure has the conflict code but a different message, so it counts as passing and the
// position stays. The second means the item no longer exists, so there is nothing left to keep a
// place in.
test.each([
  ["stays after another conflict than that of progress", conflict("Another message"), [episode(1000)]],
  ["goes with what has been deleted", Object.assign(new Error("Gone"), { data: { code: "NOT_FOUND" } }), []],
])("a position %s", async (_case, failure, kept) => {
  app = await startApp();
  app.save.mockRejectedValue(failure);
  app.sync.recordMediaProgress("ann", episode(1000), null);
  await settle();
  expect(app.queued()).toMatchObject(kept);
});

test("a reader learns of a refusal once, and its later positions are not taken", async () => {
  app = await startApp();
  // The same object has to be used throughout: the refusal is marked on the session, and the
  // listener is attached to it.
  const session: ReaderProgressSession = { updatedAt: versions[0] };
  const listener = jest.fn();
  subscribeReaderProgressConflict(session, listener);
  app.save.mockRejectedValue(conflict());
  app.sync.recordMediaProgress("ann", page(1), session);
  // Recorded before the first answer arrives, so it rests on the same outdated version and must go
  // with the refused one, without a second notice.
  app.sync.recordMediaProgress("ann", page(2), session);
  await settle();
  expect(listener).toHaveBeenCalledTimes(1);
  expect(app.queued()).toEqual([]);
  // False tells the reader not to start a save of its own.
  expect(app.sync.stageReaderPosition("ann", page(3), session)).toBe(false);
});

test("a reader's own save sends the newest staged position only", async () => {
  app = await startApp();
  app.stop();
  const session: ReaderProgressSession = { updatedAt: null };
  const [older, newer] = [page(1), page(2)];
  const saved: number[] = [];
  // Stages and saves in the same turn. As both calls are made before either send can start, the
  // second position has replaced the first by then.
  const save = (item: typeof older) => {
    app.sync.stageReaderPosition("ann", item, session);
    const send = async () => {
      saved.push(item.sectionOffset);
      return { updatedAt: versions[0], percent: 12 };
    };
    return app.sync.saveStagedReaderPosition("ann", "novel", send, item);
  };
  // The replaced save completes with undefined and does not reject, so a reader need not treat it
  // as a failure.
  await expect(Promise.all([save(older), save(newer)])).resolves.toEqual([undefined, expect.anything()]);
  await settle();
  expect(saved).toEqual([2]);
  // Sequence 2 shows that the replaced position was counted as well. The session takes over the
  // new version, from which the reader's next position goes on.
  expect(session).toMatchObject({ updatedAt: versions[0], progressCheckpoint: { sequence: 2 } });
  expect(app.queued()).toEqual([]);
});

test("cached lists, playback data and documents follow, without counting as fresh", async () => {
  app = await startApp();
  const { queryClient, save, sync } = app;
  // The cues cover 0 to 1000 and 5000 to 6000, so position 5500 lies in the second and gives index
  // 1.
  const cues = [0, 5000].map((startMs) => ({ id: `${startMs}`, startMs, endMs: startMs + 1000, text: "" }));
  const entries = [
    { id: "pilot", kind: "video", progress: 0 },
    { id: "novel", kind: "reading", progress: 0 },
  ];
  // The artificial time of 1 would be overwritten if patching the list counted as a fresh load.
  queryClient.setQueryData(["mobile", "home"], { continueItems: entries }, { updatedAt: 1 });
  // The same id under another kind: this page must come out unchanged, since entries are matched
  // by both.
  const otherPage = { items: [{ id: "novel", kind: "video" }] };
  queryClient.setQueryData(["mobile", "library", "continue"], { pages: [otherPage, { items: entries }] });
  for (const key of [playbackKey, copyKey]) {
    queryClient.setQueryData(key, { subtitleCues: cues }, { updatedAt: 1 });
  }
  queryClient.setQueryData(readerDocumentKey("ann", "novel"), { title: "Novel", progress: null });
  // Invalidated before the patches, to show that these do not clear the mark and so prevent the
  // reload.
  await queryClient.invalidateQueries({ queryKey: ["mobile", "home"] });

  sync.recordMediaProgress("ann", episode(5500), null);
  const played = { subtitleCues: cues, resumePositionMs: 5500, progressPercent: 40, activeCueIndex: 1 };
  // Checked without waiting: the player's records change in the same call that records the
  // position, before anything is sent.
  expect([playbackKey, copyKey].map((key) => queryClient.getQueryData(key))).toEqual([played, played]);
  save.mockResolvedValue({ updatedAt: versions[0], percent: 12 });
  sync.recordMediaProgress("ann", page(1), { updatedAt: null });
  await settle();

  // The episode's 40 comes from the recorded position, the document's 12 from the server's answer.
  const patched = [
    { id: "pilot", kind: "video", progress: 40, historySummary: playedSummary(40) },
    { id: "novel", kind: "reading", progress: 12, historySummary: readSummary(12) },
  ];
  expect(queryClient.getQueryState(["mobile", "home"])).toMatchObject({
    data: { continueItems: patched },
    dataUpdatedAt: 1,
    isInvalidated: true,
  });
  const { pages } = queryClient.getQueryData<{ pages: unknown[] }>(["mobile", "library", "continue"]) ?? {};
  expect(pages).toEqual([otherPage, { items: patched }]);
  expect(queryClient.getQueryData(readerDocumentKey("ann", "novel"))).toEqual({
    title: "Novel",
    progress: { updatedAt: versions[0], percent: 12 },
  });
});

test("another device's place outlasts those that the learner gets to before they have chosen", async () => {
  app = await startApp();
  // The record holds a place of another device, saved at the second version.
  const record = { subtitleCues: [], resumePositionMs: 9000, resumeProgressUpdatedAt: versions[1] };
  app.queryClient.setQueryData(playbackKey, record);
  // This player started from the first version, so the record is newer than what it knows and
  // stays as it is.
  app.sync.recordMediaProgress("ann", episode(1000), versions[0]);
  expect(app.queryClient.getQueryData(playbackKey)).toEqual(record);
  // With the second version the player has caught up; the record is no longer newer, and the
  // position may replace its place.
  app.sync.recordMediaProgress("ann", episode(2000), versions[1]);
  expect(app.queryClient.getQueryData(playbackKey)).toMatchObject({ resumePositionMs: 2000 });
});

test("an episode's record that was on its way during a save is asked for again", async () => {
  app = await startApp();
  // Answers are held back until the test gives them, which keeps the first request under way
  // during the save.
  const replies: ((record: object) => void)[] = [];
  const record = new QueryObserver(app.queryClient, {
    queryKey: playbackKey,
    queryFn: () => new Promise<object>((reply) => void replies.push(reply)),
    initialData: { subtitleCues: [] },
  });
  // Subscribing makes the query active and starts the first request. Only active queries are
  // fetched again after the save.
  const close = record.subscribe(() => {});
  app.save.mockResolvedValue({ updatedAt: versions[0] });
  app.sync.recordMediaProgress("ann", episode(1000), null);
  await settle();
  // Only the first request was made before the save. Had no second one followed, its answer would
  // be the one shown, with `madeAfterSave` false.
  for (const [index, reply] of replies.entries()) reply({ madeAfterSave: index > 0 });
  await settle();
  expect(record.getCurrentResult().data).toEqual({ madeAfterSave: true });
  close();
});
