/*
 * Tests which pairs of link texts make a stretch, and drives a clip through its states with a fake
 * player. The fake keeps one listener for each event, and the tests fire them by hand after
 * setting the status or the time, so nothing depends on a real clock.
 */
import { type ClipPlayer, clipRange, playSourceClip } from "./source-clip";

// An empty stretch, a negative start, text that is no number, an endless end and a missing end all
// give null.
test.each([
  ["12.5", "15", { start: 12.5, end: 15 }],
  ["0", "2", { start: 0, end: 2 }],
  ["15", "15", null],
  ["-1", "4", null],
  ["x", "4", null],
  ["3", "Infinity", null],
  ["3", undefined, null],
])("a link from %s to %s", (start, end, range) => {
  expect(clipRange(start, end)).toEqual(range);
});

function startClip(status: string) {
  const listeners: Record<string, () => void> = {};
  const player = {
    status,
    playing: false,
    currentTime: 0,
    play() {
      this.playing = true;
    },
    pause() {
      this.playing = false;
    },
    on(event, listener) {
      listeners[event] = listener;
      return () => delete listeners[event];
    },
  } satisfies ClipPlayer & { playing: boolean };
  const onBegin = jest.fn();
  const visitPlace = (seconds: number) => {
    player.currentTime = seconds;
  };
  // With "readyToPlay" the clip is already playing when this call returns; with any other status
  // it waits for ready().
  const clip = playSourceClip({ player, start: 5, end: 8, visitPlace, onBegin });
  const reach = (seconds: number) => {
    player.currentTime = seconds;
    listeners.timeUpdate?.();
  };
  return { player, clip, onBegin, reach, ready: () => listeners.statusChange?.() };
}

test("a clip waits for the player, plays, and pauses at its end once", () => {
  const { player, onBegin, ready, reach } = startClip("loading");
  expect(player.playing).toBe(false);
  player.status = "readyToPlay";
  ready();
  expect([player.currentTime, player.playing]).toEqual([5, true]);
  expect(onBegin).toHaveBeenCalledTimes(1);
  reach(8.1);
  expect(player.playing).toBe(false);
  // Playing on past the end is the learner's choice, so a later time update must not pause again.
  player.play();
  reach(9);
  expect(player.playing).toBe(true);
});

test("after the learner's own action the player is left alone; leaving the screen pauses", () => {
  const cancelled = startClip("readyToPlay");
  cancelled.clip.cancel();
  cancelled.reach(9);
  cancelled.clip.stop();
  expect(cancelled.player.playing).toBe(true);

  const impatient = startClip("loading");
  // Cancelling while the clip waits still moves the player to 5 and counts as begun, but does not
  // start it. Four seconds later the time is 9, past the end at 8, and it still plays.
  impatient.clip.cancel();
  expect(impatient.onBegin).toHaveBeenCalledTimes(1);
  impatient.player.play();
  impatient.player.status = "readyToPlay";
  impatient.ready();
  impatient.reach(impatient.player.currentTime + 4);
  expect([impatient.player.currentTime, impatient.player.playing]).toEqual([9, true]);

  const left = startClip("readyToPlay");
  left.clip.stop();
  expect(left.player.playing).toBe(false);
});
