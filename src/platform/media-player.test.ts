/*
 * Drives the native player through one fake phone, whose events and delays the tests trigger by
 * hand. A source goes through fixed steps: `replace` asks for it, `finishLoading` swaps it in,
 * `arrive` completes the seek, and "readyToPlay" lets it play. Between these steps the tests
 * compare what the player claims with what the phone does. The phone is shared by all the tests,
 * so its time, sound and pause count carry over unless a test sets them.
 */
import type { VideoPlayer } from "expo-video";
import { createMediaPlayer } from "./media-player";

/**
 * A stand-in for the phone's player with the habits that its sources show. On both systems a source is "loaded" long
 * before it can play. On iOS the old one goes on until then, a speed is a command to play, and a seek takes its time.
 */
const mockPhone = {
  listeners: new Map<string, (event: object) => void>(),
  addListener(event: string, listener: (event: object) => void) {
    // One listener for each event name: a new player takes the events over from the player of the
    // test before.
    mockPhone.listeners.set(event, listener);
    return { remove() {} };
  },
  emit: (event: string, payload: object) => mockPhone.listeners.get(event)?.(payload),
  changeStatus(status: string) {
    mockPhone.status = status;
    mockPhone.emit("statusChange", { status });
  },
  status: "idle",
  source: null as { uri: string } | null,
  sounds: false,
  duration: 0,
  time: 0,
  sought: undefined as number | undefined,
  get currentTime() {
    return mockPhone.time;
  },
  set currentTime(seconds) {
    // Only noted here. The time moves when a test calls `arrive`, which leaves a gap in which the
    // old place is still named.
    mockPhone.sought = seconds;
  },
  arrive() {
    mockPhone.time = mockPhone.sought ?? mockPhone.time;
  },
  rate: 1,
  get playbackRate() {
    return mockPhone.rate;
  },
  set playbackRate(rate) {
    mockPhone.rate = rate;
    mockPhone.sounds = true;
  },
  play() {
    mockPhone.sounds = true;
  },
  pauses: 0,
  pause() {
    mockPhone.sounds = false;
    // Counted, because `sounds` alone cannot tell an uninterrupted play from a pause followed by a
    // new start.
    mockPhone.pauses += 1;
  },
  replace() {
    mockPhone.source = null;
  },
  finishLoading: () => {},
  replaceAsync: (source: { uri: string }) =>
    new Promise<void>((resolve) => {
      // The promise resolves with the status at "loading" and the time at 0, so the player must
      // seek and play before the source is ready.
      mockPhone.finishLoading = () => {
        mockPhone.source = source;
        mockPhone.time = 0;
        mockPhone.duration = 600;
        mockPhone.changeStatus("loading");
        resolve();
      };
    }),
};

jest.mock("expo-video", () => ({ createVideoPlayer: () => mockPhone as unknown as VideoPlayer }));

const source = (url: string) => ({ url, title: url, artist: null, artwork: null });
/**
 * Lets the promise callbacks that are already due run first, among them the part of `replace` that
 * seeks and plays.
 */
const settled = () => new Promise(setImmediate);

async function load(player: ReturnType<typeof createMediaPlayer>, url: string, seconds = 0) {
  const loaded = player.replace(source(url));
  // Set during the exchange, so the player only remembers it and hands it to the phone after
  // `finishLoading`.
  if (seconds) player.currentTime = seconds;
  mockPhone.finishLoading();
  await settled();
  mockPhone.arrive();
  mockPhone.changeStatus("readyToPlay");
  await loaded;
}

test("a press on play during loading starts the new source at its place, and never the old one", async () => {
  const player = createMediaPlayer();
  await load(player, "old");
  const loaded = player.replace(source("new"));
  player.currentTime = 300;
  player.playbackRate = 1.5;
  player.play();
  expect([player.status, player.playing, player.currentTime, mockPhone.sounds]).toEqual([
    "loading",
    true,
    300,
    false,
  ]);
  mockPhone.finishLoading();
  await settled();
  // The phone's time is 0 here, but until "readyToPlay" the player answers with the place asked
  // for.
  expect([mockPhone.source?.uri, mockPhone.sounds, player.currentTime]).toEqual(["new", true, 300]);
  mockPhone.arrive();
  mockPhone.changeStatus("readyToPlay");
  await loaded;
  expect(mockPhone.time).toBe(300);
});

test("a seek counts at once, though the phone goes on naming the old place", async () => {
  const player = createMediaPlayer();
  await load(player, "a", 100);
  expect(player.currentTime).toBe(100);
  player.currentTime = 20;
  // The phone still stands at 100, 80 seconds from the target. More than one second apart and
  // within the time limit, the target wins.
  mockPhone.emit("timeUpdate", { currentTime: 100.2 });
  expect(player.currentTime).toBe(20);
  mockPhone.arrive();
  // Now 20.4 is within a second of 20, so the target is dropped and the phone's own time counts
  // again.
  mockPhone.time += 0.4;
  expect(player.currentTime).toBe(20.4);
});

test("a stall or a failure is no pause, but a pause by the system is", async () => {
  const player = createMediaPlayer();
  await load(player, "a", 100);
  player.play();
  mockPhone.emit("timeUpdate", { currentTime: 101 });
  mockPhone.changeStatus("error");
  mockPhone.emit("playingChange", { isPlaying: false });
  // With the status at "error" the player answers with the last reported time, 101, not with this
  // 0.
  mockPhone.time = 0;
  expect([player.playing, player.currentTime]).toEqual([true, 101]);

  await load(player, "a", 101);
  expect(mockPhone.sounds).toBe(true);
  mockPhone.emit("playingChange", { isPlaying: false });
  expect(player.playing).toBe(false);
});

test("behind Android's locked screen neither a renewed address nor a repeated last line pauses", async () => {
  const player = createMediaPlayer();
  await load(player, "a", 100);
  player.play();
  mockPhone.pauses = 0;
  await load(player, "a, signed anew", 100);
  // Runs inside the player's own event, before it checks whether to pause the phone. Playing again
  // here makes that check find `playing` true.
  const end = player.on("playingChange", () => {
    if (!player.playing) player.play();
  });
  mockPhone.changeStatus("idle");
  mockPhone.emit("playingChange", { isPlaying: false });
  expect([mockPhone.pauses, mockPhone.sounds]).toEqual([0, true]);
  end();
  // With the listener gone nobody plays on, so the same event now leads to exactly one pause.
  mockPhone.emit("playingChange", { isPlaying: false });
  expect([mockPhone.pauses, player.playing]).toEqual([1, false]);
});

test("nor does what follows by itself at the end of another source", async () => {
  const player = createMediaPlayer();
  await load(player, "a paragraph");
  player.play();
  mockPhone.pauses = 0;
  const end = player.on("playingChange", () => {
    if (player.playing) return;
    void player.replace(source("the next one"));
    // The exchange is under way, so this only records the wish to play; the phone starts once the
    // new source is in.
    player.play();
  });
  mockPhone.changeStatus("idle");
  mockPhone.emit("playingChange", { isPlaying: false });
  end();
  mockPhone.finishLoading();
  await settled();
  expect([mockPhone.source?.uri, mockPhone.pauses, mockPhone.sounds]).toEqual(["the next one", 0, true]);
});

test("after the end it begins anew, and a speed starts nothing", async () => {
  const player = createMediaPlayer();
  await load(player, "a", 600);
  // The phone's setter turns the sound on, and the player must pause it again because nothing was
  // playing.
  player.playbackRate = 0.8;
  expect(mockPhone.sounds).toBe(false);
  // At 600 of 600 seconds the place is past the last tenth of a second, so playing first seeks to
  // 0.
  player.play();
  expect([mockPhone.sought, mockPhone.sounds]).toEqual([0, true]);
});
