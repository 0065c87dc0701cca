/*
 * Runs a `PlaybackEngine` on the fake player and checks how it treats places, loops, speed and
 * media addresses. `setUp` builds both with stubs that write saved positions and lost episodes
 * into lists, which the tests compare as text. The clock and the player move apart from each
 * other: `jest.advanceTimersByTime` ages the addresses, while `reportTime` moves the playback.
 * What an address exchange does shows only after `settled`. The engine carries its state from one
 * call to the next, so the order of the steps within a test matters.
 */
import { MediaReadHttpError } from "@/server/storage/media-read-urls";
import { type PlaybackData, playbackDataFrom } from "../records/playback-record";
import { createFakeMediaPlayer } from "./fake-media-player";
import { openQuestion } from "./place";
import { PlaybackEngine } from "./playback-engine";

/**
 * A whole second, because `signed` drops the milliseconds of the dates it writes.
 */
const start = Date.parse("2026-03-02T08:00:00.000Z");
/**
 * The first two lines overlap from 4 to 5 seconds, so a time there does not tell which one is
 * meant. The third has no end and therefore no loop range.
 */
const cues = [
  { id: "1", startMs: 0, endMs: 5_000, text: "One" },
  { id: "2", startMs: 4_000, endMs: 9_000, text: "Two" },
  { id: "3", startMs: 9_000, endMs: null, text: "Three" },
].map((cue) => ({
  ...cue,
  translation: null,
  savedSentenceId: null,
  isSavedSentence: false,
  savedWords: [],
}));

/** An address that was signed the given seconds after the start. */
const signed = (name: string, at = 0, lifetime = 600) => {
  // With `at` 60 the date 2026-03-02T08:01:00.000Z becomes 20260302T080100Z, and with the default
  // lifetime the address ends 660 seconds after the start. Two addresses of one name signed within
  // the same second are equal.
  const date = new Date(start + at * 1000).toISOString().replace(/[-:]|\.\d+/g, "");
  return `https://media.test/${name}?X-Amz-Date=${date}&X-Amz-Expires=${lifetime}`;
};

/**
 * `changes` come last, so a test can replace the address, the place of 40 seconds or the cues.
 */
const episode = (id: string, changes: Partial<PlaybackData> = {}): PlaybackData => ({
  ...playbackDataFrom({ id, title: id, audioUrl: signed(`${id}.mp3`) }),
  resumePositionMs: 40_000,
  subtitleCues: cues,
  ...changes,
});

function setUp() {
  const fake = createFakeMediaPlayer();
  const recorded: string[] = [];
  const unavailable: string[] = [];
  // Versions of progress that count as saved from this device; a test adds to it before such a
  // version comes in.
  const own = new Set<string | null>();
  // An object, so that a test can flip the answer after the engine is built. Positions land in
  // `recorded` either way; only the answer of `isSaved` changes.
  const server = { takesPositions: true };
  // The null stands for a medium without an address, which the renewal has to skip. The other is
  // signed at the time of the call, so it differs from the one in use only once the clock has
  // moved by a second.
  const readUrls = jest.fn(
    async (id: string, _signal: AbortSignal): Promise<(string | null)[]> => [
      null,
      signed(`${id}.mp3`, (Date.now() - start) / 1000),
    ],
  );
  const engine = new PlaybackEngine(fake.player, "usr_1", {
    startSession: () => ({ add() {}, flush: async () => {}, stop() {} }),
    // The version at the end is the progress that this save follows, so "for v2" shows that the
    // engine already knew of v2.
    recordMediaProgress: (owner, { episodeId, positionMs }, version) =>
      recorded.push(`${owner} ${episodeId} ${positionMs} for ${version}`),
    isSaved: () => server.takesPositions,
    appState: { isActive: () => true, subscribe: () => () => {} },
    access: { readUrls, isUnavailable: async () => false },
    markUnavailable: (id) => unavailable.push(id),
    isOwnProgress: (_owner, { resumeProgressUpdatedAt }) => own.has(resumeProgressUpdatedAt),
  });
  /** The place that the server has. */
  const at = (seconds: number, resumeProgressUpdatedAt: string) =>
    engine.selectPlayback(episode("a", { resumePositionMs: seconds * 1000, resumeProgressUpdatedAt }));
  const elsewhere = () => openQuestion(engine.getState().place);
  return { ...fake, at, elsewhere, own, server, engine, recorded, unavailable, readUrls };
}

/**
 * No time passes, but the async form lets waiting promise callbacks run, such as the steps from a
 * failed status to a new source.
 */
const settled = () => jest.advanceTimersByTimeAsync(0);

beforeEach(() => jest.useFakeTimers({ now: start }));
afterEach(() => jest.useRealTimers());

test("an episode starts paused where the learner stopped, and a selection of the same one disturbs nothing", () => {
  const { engine, player } = setUp();
  engine.selectPlayback(episode("a"));
  expect([player.playing, player.currentTime]).toEqual([false, 40]);
  player.play();
  player.currentTime = 55;
  // A new cue list makes this a different object for the same episode. Its resume position is
  // still 40, which must not pull the player back from 55.
  engine.selectPlayback(episode("a", { subtitleCues: [...cues] }));
  expect([player.playing, player.currentTime]).toEqual([true, 55]);
});

test("a finished episode begins anew once, the last moments on request do not", () => {
  const { engine, player, reportTime, becomeReady } = setUp();
  // The fake media last 600 seconds, so 599.6 counts as finished and the first play goes to 0.
  // Later 599.6 is reached by playing and 599.2 by a seek, and neither may be sent back.
  engine.selectPlayback(episode("a", { resumePositionMs: 599_600 }));
  player.play();
  expect(player.currentTime).toBe(0);
  // At its end Android tells the new status before it tells that nothing plays any more.
  reportTime(599.6);
  becomeReady();
  expect(player.currentTime).toBe(599.6);
  player.pause();
  engine.seek(599.2);
  player.play();
  expect(player.currentTime).toBe(599.2);
});

test("an episode that was finished on another device begins anew, and its places are saved after that one's", () => {
  const { player, at, recorded, reportTime } = setUp();
  at(40, "v1");
  at(599.6, "v2");
  player.play();
  for (const time of [0.25, 8]) reportTime(time);
  player.pause();
  // One save, made at the pause: neither 0.25 nor the 599.6 that v2 came with is written.
  expect(recorded).toEqual(["usr_1 a 8000 for v2"]);
});

test("the copy on this device goes on where the network left the learner, and gives way no less gently", () => {
  const { elsewhere, engine, player, state } = setUp();
  const select = (mediaUrl: string, seconds: number, resumeProgressUpdatedAt: string) =>
    engine.selectPlayback(
      episode("a", { mediaUrl, resumePositionMs: seconds * 1000, resumeProgressUpdatedAt }),
    );
  select(signed("a.mp3"), 40, "v2");
  engine.changePlaybackRate(1.5);
  player.play();
  player.currentTime = 55;
  select("file:///media.mp3", 10, "v1");
  expect(state.source?.url).toBe("file:///media.mp3");
  // The fake player goes to 0 with each new source, so 55 shows that the place was set again. The
  // older 10 of v1 is passed over.
  expect([player.playing, player.currentTime, player.playbackRate]).toEqual([true, 55, 1.5]);

  // A line that the learner has turned to, while another device has moved on.
  player.pause();
  engine.seek(100);
  select(signed("a.mp3"), 300, "v3");
  expect(state.source?.url).toBe(signed("a.mp3"));
  expect([player.currentTime, elsewhere()]).toEqual([100, 300]);
});

test("where another device has moved on is the place to begin from, and a choice for whoever is listening", () => {
  const { elsewhere, engine, player, at, own, recorded } = setUp();
  at(40, "v1");
  // Nothing has played here yet, so the player simply follows to 300.
  at(300, "v2");
  expect(player.currentTime).toBe(300);

  // v3 is this device's own save coming back, so its 300 must not undo the seek to 350, nor raise
  // a question.
  own.add("v3");
  engine.seek(350);
  at(300, "v3");
  expect(player.currentTime).toBe(350);

  player.play();
  at(500, "v4");
  expect([player.currentTime, elsewhere()]).toEqual([350, 500]);
  // Staying takes over v4 as the version known here, without its place: the pause then saves 350
  // for v4 and not for v2.
  engine.stayHere();
  player.pause();
  expect(engine.getState()).toMatchObject({
    place: { elsewhere: null },
    selection: { progress: { current: "v4" } },
  });
  expect(recorded).toEqual(["usr_1 a 350000 for v4"]);

  // A line that the learner has turned to stays under their eyes.
  engine.seek(20);
  at(600, "v5");
  expect([player.currentTime, elsewhere()]).toEqual([20, 600]);
  engine.enterScreen("opened anew");
  engine.holdPlace();
  at(700, "v6");
  expect([player.currentTime, elsewhere()]).toEqual([20, 700]);
});

test("a place that another device has got to is saved from here only once it plays", () => {
  const { engine, player, at, recorded, reportTime } = setUp();
  const hear = (seconds: number) => {
    player.play();
    reportTime(seconds);
    player.pause();
  };
  at(40, "v1");
  hear(52);
  at(300, "v2");
  // A time reported while nothing plays is a mere look at 300. Until 301 has been heard, the list
  // keeps its one entry for v1.
  reportTime(300);
  expect(recorded).toEqual(["usr_1 a 52000 for v1"]);
  hear(301);
  engine.holdPlace();
  at(450, "v3");
  // Even a seek to the other device's 450 is not listening, so nothing is saved for v3.
  engine.seek(450);
  reportTime(450);
  expect(recorded.slice(1)).toEqual(["usr_1 a 301000 for v2"]);
});

test("a pause that the server has not taken is asked about, and the learner's answer is kept at once", () => {
  const { elsewhere, engine, player, at, server, recorded, reportTime } = setUp();
  at(40, "v1");
  player.play();
  reportTime(52);
  // The pause at 52 is still recorded but does not count as saved. Jumping to 300 would lose it,
  // so the learner is asked instead.
  server.takesPositions = false;
  player.pause();
  at(300, "v2");
  expect([player.currentTime, elsewhere()]).toEqual([52, 300]);
  engine.stayHere();
  // `stayHere` writes 52 a second time, now for v2, without waiting for play or pause.
  expect(recorded).toEqual(["usr_1 a 52000 for v1", "usr_1 a 52000 for v2"]);
  server.takesPositions = true;
  at(400, "v3");
  // With 52 taken by the server nothing can be lost any more, so 400 is followed without a
  // question.
  expect([player.currentTime, elsewhere()]).toEqual([400, null]);
});

test("a place that a link shows becomes the learner's own only when they have played well past it", () => {
  const { elsewhere, engine, player, at, server, recorded, reportTime } = setUp();
  const hear = (from: number, to: number) => {
    engine.seek(from);
    player.play();
    reportTime(to);
    player.pause();
  };
  const goBack = () => {
    engine.enterScreen("episode");
    return [player.playing, player.currentTime, elsewhere()];
  };
  at(100, "v1");
  engine.enterScreen("episode");
  hear(100, 101);
  engine.enterScreen("source");
  engine.visitPlace(40, 45);
  hear(40, 45);
  // A visit from 40 to 45 has a margin of 30 seconds on both sides, so 10 to 75 is still looking.
  // Both 32 and 60 lie within it, and going back leads to 101.
  hear(32, 60);
  expect(goBack()).toEqual([false, 101, null]);

  // Another device moves on meanwhile.
  engine.enterScreen("source");
  engine.visitPlace(40, 45);
  // The place of 101 was saved, so the learner's own place moves on to 300 while the link's place
  // is shown.
  at(300, "v2");
  expect(goBack()).toEqual([false, 300, null]);
  server.takesPositions = false;
  hear(300, 301);
  engine.enterScreen("source");
  engine.visitPlace(40, 45);
  at(400, "v3");
  // The unsaved 301 calls for a question about 400, but it stays hidden during the visit and
  // appears on the way back.
  expect([player.currentTime, elsewhere()]).toEqual([40, null]);
  expect(goBack()).toEqual([false, 301, 400]);
  engine.stayHere();

  engine.enterScreen("source");
  engine.visitPlace(40, 45);
  // 80 lies past 75, so the visit has turned into the learner's own listening: going back stays at
  // 80, and the pause saves it.
  hear(40, 80);
  expect(goBack()).toEqual([false, 80, null]);
  expect(recorded).toEqual([
    "usr_1 a 101000 for v1",
    "usr_1 a 301000 for v2",
    "usr_1 a 301000 for v3",
    "usr_1 a 80000 for v3",
  ]);
});

test("who turned to a line, and not to another device's place, is saved also after a link from there", () => {
  const { at, engine, player, recorded, reportTime } = setUp();
  at(40, "v1");
  engine.seek(20);
  at(300, "v2");
  engine.seek(10);
  engine.visitPlace(40, 45);
  player.play();
  jest.advanceTimersByTime(3000);
  reportTime(80);
  player.pause();
  // 80 is past the visit's margin of 75 and is saved. It follows v2, although the learner never
  // went to its 300.
  expect(recorded).toEqual(["usr_1 a 80000 for v2"]);
});

test.each([
  ["is over when its screen closes", false, 40],
  ["goes on while the learner listens on", true, 12],
])("what a link shows %s", (_name, listensOn, place) => {
  const { engine, player, reportTime } = setUp();
  engine.selectPlayback(episode("a"));
  engine.enterScreen("source");
  engine.visitPlace(10, 15);
  player.play();
  reportTime(12);
  if (!listensOn) player.pause();
  // Paused, the visit ends and the player returns to 40. While playing it is left alone at 12,
  // which is still within the visit.
  engine.leaveScreen("source");
  expect([player.playing, player.currentTime]).toEqual([listensOn, place]);
});

test("a visit outlasts the change to the copy on this device", () => {
  const { engine, player, recorded, reportTime } = setUp();
  engine.selectPlayback(episode("a"));
  engine.enterScreen("source");
  engine.visitPlace(10, 15);
  player.play();
  // The new source must neither end the visit nor make 15 the learner's own place: the way back
  // still leads to 40, with nothing saved.
  engine.selectPlayback(episode("a", { mediaUrl: "file:///a.mp3" }));
  reportTime(15);
  expect(player.playing).toBe(true);
  engine.enterScreen("episode");
  expect([player.currentTime, recorded]).toEqual([40, []]);
});

test("the last position belongs to the old episode and, after a change of account, to its old owner", () => {
  const { engine, player, recorded, reportTime, state } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  reportTime(50);
  engine.selectPlayback(episode("b"));
  player.play();
  reportTime(70);
  engine.setOwner("usr_2");
  // Nothing was paused before either change, so the change itself has to save the place, under the
  // episode and owner that it was heard with.
  expect(recorded).toEqual(["usr_1 a 50000 for null", "usr_1 b 70000 for null"]);
  expect([player.playing, state.source, engine.getState().selection]).toEqual([false, null, null]);
});

test("a loop holds the chosen one of two lines that overlap, and moves along with a seek", () => {
  const { engine, player, reportTime } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  reportTime(4.5);
  // At 4.5 both lines fit, and the one passed in wins: 9.1 is past its end at 9 and leads back to
  // 4. After the seek to 1 the loop is the first line, so 5.2 leads to 0.
  engine.toggleLoop(cues[1]);
  reportTime(9.1);
  expect(player.currentTime).toBe(4);
  engine.seek(1);
  reportTime(5.2);
  expect(player.currentTime).toBe(0);
  // The line at 10 has no end, so the loop cannot move there and is dropped.
  engine.seek(10);
  expect(engine.getState().loop).toBeNull();
  // It would hold the player at one spot.
  engine.toggleLoop({ ...(cues[0] as (typeof cues)[number]), endMs: 0 });
  expect(engine.getState().loop).toBeNull();
});

test("a loop of the last line goes on where the media end, and ends with the learner's pause or the episode", () => {
  const { engine, player, reportTime } = setUp();
  // The line ends at 601, but the media at 600, so the time never reaches the loop's end. What
  // turns back here is the check for the last tenth of a second, from 599.9 on.
  const last = { ...cues[0], startMs: 595_000, endMs: 601_000 } as (typeof cues)[number];
  engine.selectPlayback(episode("a", { subtitleCues: [last] }));
  // The pause plays the part of the player, which stops by itself at the end. The engine has to
  // start it again from there.
  const playToEnd = () => {
    player.play();
    reportTime(600);
    player.pause();
  };
  reportTime(596);
  engine.toggleLoop();
  playToEnd();
  expect([player.playing, player.currentTime]).toEqual([true, 595]);
  // This pause comes at 595, away from the end, so it is the learner's and must hold.
  player.pause();
  expect(player.playing).toBe(false);
  playToEnd();
  reportTime(600);
  // The change comes at the very end of a running loop, where a stop would otherwise start the
  // line again. It must not set the new episode playing.
  engine.selectPlayback(episode("b"));
  expect(player.playing).toBe(false);
});

test("the speed stays within its bounds, in tenths", () => {
  const { engine, player } = setUp();
  engine.changePlaybackRate(1.26);
  expect(player.playbackRate).toBe(1.3);
  // 0.25 would round to 0.3, so the bounds must be checked on the value as given. NaN is neither
  // below nor above a bound, so comparing for those two alone would let it through.
  for (const rate of [0.25, 2.05, Number.NaN])
    expect(() => engine.changePlaybackRate(rate)).toThrow(/0\.3 and 2/);
});

test("a refused address is renewed in place: position, speed and playing go on", async () => {
  const { engine, player, state, fail, becomeReady, readUrls } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  player.currentTime = 120;
  engine.changePlaybackRate(1.5);
  state.holdsLoading = true;
  // The clock has to move, or the renewed address would equal the failed one and an unforced
  // exchange would give up.
  jest.advanceTimersByTime(60_000);
  fail();
  await settled();
  expect(state.source?.url).toBe(signed("a.mp3", 60));
  // The new source is still loading, and the later wish for 200 must win over the 120 at which the
  // address failed.
  engine.seek(200);
  becomeReady();
  expect([player.currentTime, player.playbackRate, player.playing]).toEqual([200, 1.5, true]);
  expect(readUrls).toHaveBeenCalledTimes(1);
});

test("a fresh address is asked for once before the old one ends, and a seek after its end uses it", async () => {
  const { engine, player, state, reportTime, readUrls } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  // 100 seconds are left of 600, less than the 120 at which a spare is fetched. The next time
  // update asks for it, but the source stays as it is.
  jest.advanceTimersByTime(500_000);
  reportTime(540);
  await settled();
  reportTime(540.25);
  expect(state.source?.url).toBe(signed("a.mp3"));
  player.pause();
  // Now the first address is over. The seek takes the spare signed at 500, so no second request is
  // needed.
  jest.advanceTimersByTime(100_000);
  engine.seek(30);
  player.play();
  await settled();
  expect([state.source?.url, player.currentTime, player.playing]).toEqual([signed("a.mp3", 500), 30, true]);
  expect(readUrls).toHaveBeenCalledTimes(1);
});

test("without a network it stops, and a press on play tries again", async () => {
  const { engine, player, state, fail, readUrls } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  readUrls.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  fail();
  await settled();
  expect([state.status, player.playing, engine.getState().mediaFailed]).toEqual(["error", false, true]);
  jest.advanceTimersByTime(5_000);
  // The status is still an error, so the change to playing is what starts the next exchange, a
  // forced one because the last has failed.
  player.play();
  await settled();
  expect([state.status, player.playing, player.currentTime]).toEqual(["readyToPlay", true, 40]);
  expect(engine.getState().mediaFailed).toBe(false);
});

test("a file without an address of its own to renew says that it cannot be loaded, and loads on request", () => {
  const { engine, player, state, fail } = setUp();
  engine.selectPlayback(episode("a", { mediaUrl: "file:///a.mp3" }));
  player.play();
  fail();
  expect([player.playing, engine.getState().mediaFailed]).toEqual([false, true]);
  // Nothing is awaited in this test: the failure is told at once, and the same file is loaded
  // again within the call.
  engine.retryMedia();
  expect([state.status, player.playing, player.currentTime]).toEqual(["readyToPlay", true, 40]);
  expect(engine.getState().mediaFailed).toBe(false);
});

test("on a phone whose clock is a day ahead one seek renews the address, and the next ones use it", async () => {
  const { engine, readUrls } = setUp();
  engine.selectPlayback(episode("a"));
  jest.setSystemTime(start + 86_400_000);
  // By this clock even the new address, which ends 660 seconds after the start, is long over. If
  // its expiry were read like the first one's, each of the three seeks would send a request.
  readUrls.mockImplementation(async (id) => [signed(`${id}.mp3`, 60)]);
  for (const seconds of [10, 20, 30]) {
    engine.seek(seconds);
    await settled();
  }
  expect(readUrls).toHaveBeenCalledTimes(1);
});

test("a learner who may not hear the episode any more stops hearing it", async () => {
  const { engine, player, readUrls, unavailable } = setUp();
  engine.selectPlayback(episode("a"));
  player.play();
  jest.advanceTimersByTime(600_000);
  // A 403 is a refusal, not a lost network: the episode is marked and the selection cleared,
  // instead of a failure that can be tried again.
  readUrls.mockRejectedValueOnce(new MediaReadHttpError(403));
  engine.seek(10);
  await settled();
  expect([unavailable, player.playing, engine.getState().selection]).toEqual([["a"], false, null]);
});

test("an answer about an old episode cannot stop the new one", async () => {
  const { engine, fail, readUrls, unavailable } = setUp();
  let refuse = (_error: Error) => {};
  // The answer for the first episode is held back until the second is selected. By then it is out
  // of date, and its 403 must neither mark the one nor clear the other.
  readUrls.mockReturnValueOnce(new Promise((_resolve, reject) => (refuse = reject)));
  engine.selectPlayback(episode("a"));
  fail();
  engine.selectPlayback(episode("b"));
  refuse(new MediaReadHttpError(403));
  await settled();
  expect([unavailable, engine.getState().selection?.data.episodeId]).toEqual([[], "b"]);
});
