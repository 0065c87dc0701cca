/*
 * Runs PlaybackTracking against a fake media player and checks what it hands to its services. The
 * helper builds one tracker whose services push positions, shares and listening intervals into
 * arrays for the tests to compare. Clock and media time are moved separately, so a test can let
 * time pass while the media stands still, or the reverse. The seek tests set versions.seek
 * themselves and read versions.current back from the same object, which the tracker changes in
 * place.
 */
import { playbackDataFrom } from "../records/playback-record";
import { createFakeMediaPlayer } from "./fake-media-player";
import { PlaybackTracking, type PlaybackVersions } from "./playback-tracking";

const start = Date.parse("2026-03-02T08:00:00.000Z");

function track(versions: PlaybackVersions = { current: "v1", latest: "v1" }) {
  const fake = createFakeMediaPlayer();
  const positions: [number, string | null][] = [];
  const percents: number[] = [];
  const listened: number[] = [];
  // An object, not a plain boolean, so that a test can switch it after the tracker has been built.
  const place = { counts: true };
  let active = true;
  let reportAppState = () => {};
  const playback = playbackDataFrom({
    id: "epi_1",
    title: "Harbour",
    audioUrl: "https://media.test/a.mp3",
    playbackProgress: { progressPercent: 33.4 },
  });
  const tracking = new PlaybackTracking(
    "usr_1",
    playback,
    fake.player,
    versions,
    {
      startSession: () => ({
        add: ({ listeningSeconds }) => listened.push(listeningSeconds),
        flush: async () => {},
        stop() {},
      }),
      recordMediaProgress(_owner, { positionMs, progressPercent }, version) {
        positions.push([positionMs, version]);
        percents.push(progressPercent);
      },
      isSaved: () => true,
      appState: {
        isActive: () => active,
        subscribe: (listener) => {
          reportAppState = listener;
          return () => {};
        },
      },
    },
    () => place.counts,
  );
  return {
    ...fake,
    tracking,
    place,
    positions,
    percents,
    listened,
    leaveApp() {
      active = false;
      reportAppState();
    },
    /** Plays in quarter seconds. */
    playTo(seconds: number) {
      // The clock moves before each report, so neighbouring reports lie 0.25 s apart in both clock
      // and media time.
      for (let time = fake.player.currentTime + 0.25; time <= seconds; time += 0.25) {
        jest.advanceTimersByTime(250);
        fake.reportTime(time);
      }
    },
  };
}

beforeEach(() => jest.useFakeTimers({ now: start }));
afterEach(() => jest.useRealTimers());

test("positions are recorded at every fifteenth second, on pause and on leaving the app, each once, however the clock wavers", () => {
  const { player, place, positions, playTo, leaveApp, reportTime, tracking } = track();
  place.counts = false;
  reportTime(15);
  expect(positions).toEqual([]);
  place.counts = true;
  // Puts the playhead back to 0, where no mark is recorded, so that playTo passes both 15 and 30.
  reportTime(0);
  player.play();
  playTo(31.25);
  player.pause();
  // Seven milliseconds do not count as a move, so neither leaving the app nor stopping records
  // 31.25 s again.
  player.currentTime += 0.007;
  leaveApp();
  tracking.stop();
  expect(positions.map(([position]) => position)).toEqual([15_000, 30_000, 31_250]);
});

test("the share is a whole number, also while only the server knows it", () => {
  const { player, state, percents, reportTime } = track();
  state.duration = 0;
  player.play();
  player.pause();
  state.duration = 600;
  reportTime(100);
  player.play();
  player.pause();
  // With no duration, the server's 33.4 is rounded to 33; then 100 of 600 seconds is 16.67,
  // rounded to 17.
  expect(percents).toEqual([33, 17]);
});

test("only time in which the media moved counts as listened, and a suspended app for two seconds at most", () => {
  const { player, listened, playTo, reportTime } = track();
  player.play();
  playTo(1);
  // Four reports give three intervals, because starting to play clears the earlier report time and
  // the first report has nothing to measure from.
  expect(listened).toEqual([0.25, 0.25, 0.25]);
  jest.advanceTimersByTime(5_000);
  reportTime(1);
  expect(listened).toHaveLength(3);
  jest.advanceTimersByTime(60_000);
  reportTime(40);
  expect(listened.at(-1)).toBe(2);
});

test.each([
  { name: "forward", from: 100, seconds: 300, late: 100.2, arrived: 299.5 },
  { name: "backward", from: 300, seconds: 100, late: 300.2, arrived: 100.4 },
])("a $name seek takes over the newer version only where it arrives", ({ from, seconds, late, arrived }) => {
  const versions: PlaybackVersions = { current: "v1", latest: "v2" };
  const { player, positions, reportTime } = track(versions);
  player.play();
  versions.seek = { seconds, from, startedAt: Date.now(), version: "v2" };
  // Too far from the target and less than two seconds after the seek, this report is dropped.
  // Backward, 300.2 would otherwise be recorded as the mark at 300.
  reportTime(late);
  expect(versions.current).toBe("v1");
  reportTime(arrived);
  player.pause();
  expect(positions).toEqual([[arrived * 1000, "v2"]]);
});

test("a seek that never arrives leaves the old version", () => {
  const versions: PlaybackVersions = { current: "v1", latest: "v2" };
  const { player, positions, reportTime } = track(versions);
  player.play();
  versions.seek = { seconds: 300, from: 100, startedAt: Date.now(), version: "v2" };
  // Two seconds is the limit at which a pending seek is given up, so the report at 102 counts
  // under v1.
  jest.advanceTimersByTime(2_000);
  reportTime(102);
  player.pause();
  expect(positions).toEqual([[102_000, "v1"]]);
});
