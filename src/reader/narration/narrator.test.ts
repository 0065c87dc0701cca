/*
 * Drives a narrator with two fake players, one for the voice and one for the rest of the app, and
 * reads the outcome from their state, the narrator's state and the reported places. The tests act
 * as the device would, by reporting times, pausing, playing or failing the voice player directly,
 * and the narrator answers through its subscriptions.
 */
import { createFakeMediaPlayer } from "@/playback/player/fake-media-player";
import { Narrator, type Telling } from "./narrator";

const tellings = [12, 20].map((duration, index) => ({
  audioId: "a",
  track: { id: `p${index}`, url: `signed-${index}`, duration, spineIndex: 1, index, active: false },
}));
const [first, second] = tellings as [Telling, Telling];

function setUp(
  next: (telling: Telling) => Telling | "soon" | undefined = ({ track }) => tellings[track.index + 1],
) {
  const voice = createFakeMediaPlayer();
  const main = createFakeMediaPlayer();
  const places: [string, number][] = [];
  const renewals: Telling[] = [];
  const narrator = new Narrator({
    player: voice.player,
    mainPlayer: main.player,
    title: "A book",
    onPlace: ({ track }, seconds) => places.push([track.id, seconds]),
    next,
    renew: async (telling) => {
      renewals.push(telling);
      return { ...telling, track: { ...telling.track, url: "fresh" } };
    },
  });
  // Without this, start would only load the paragraph: nothing plays until the screen is in front.
  narrator.setInFront(true);
  // The narrator gets no event for an end. It takes a pause close to the end for one, so the time
  // must be reported first.
  const finish = (seconds: number) => {
    voice.reportTime(seconds);
    voice.player.pause();
  };
  return { voice, main, places, renewals, narrator, finish };
}

test("goes on to the next paragraph and stops after the last, saving each end", () => {
  const { voice, places, narrator, finish } = setUp();
  narrator.start(first, 40);
  // 40 lies beyond the 12 seconds, so it starts 0.05 before the end.
  expect(voice.player.currentTime).toBeCloseTo(11.95);
  // The file is shorter than the server said.
  voice.state.duration = 10;
  // The end is now the file's 10 seconds, and 9.9 is within 0.3 of it. The place is still saved as
  // the listed 12.
  finish(9.9);
  voice.state.duration = 600;
  expect([voice.state.source?.url, voice.state.playing, voice.player.currentTime]).toEqual([
    "signed-1",
    true,
    0,
  ]);
  // While playing, a place is reported once it is 5 seconds from the last one: 5 after 0, then
  // 10.2 after 5.
  for (const seconds of [1, 4.9, 5, 8, 10.2]) voice.reportTime(seconds);
  finish(20.1);
  expect(narrator.getState()).toMatchObject({ telling: second, isPlaying: false, seconds: 20 });
  expect(places).toEqual([
    ["p0", 12],
    ["p1", 5],
    ["p1", 10.2],
    ["p1", 20],
  ]);
  // At the very end, toggle first seeks to 0, which also reports the new place.
  narrator.toggle();
  expect([voice.state.playing, voice.player.currentTime, places.at(-1)]).toEqual([true, 0, ["p1", 0]]);
});

test("is never heard together with the app's player, nor while another screen is in front", () => {
  const { voice, main, places, narrator } = setUp();
  main.player.play();
  narrator.start(second);
  expect([voice.state.playing, main.state.playing]).toEqual([true, false]);
  voice.reportTime(3);
  // Leaving pauses and saves 3, but keeps the wish to play, so coming back resumes.
  narrator.setInFront(false);
  expect([voice.state.playing, places]).toEqual([false, [["p1", 3]]]);
  narrator.setInFront(true);
  expect(voice.state.playing).toBe(true);
  // The app's player takes that wish away, so the next return stays silent.
  main.player.play();
  expect(voice.state.playing).toBe(false);
  narrator.setInFront(false);
  narrator.setInFront(true);
  expect([voice.state.playing, main.state.playing]).toEqual([false, true]);
});

test("the buttons of earphones and of the lock screen count like the app's own", () => {
  const { voice, narrator, finish } = setUp();
  narrator.start(first);
  narrator.toggle();
  // Playing from outside restores the wish to play; without it the end at 12 would not lead on to
  // the next paragraph.
  voice.player.play();
  finish(12);
  expect(narrator.getState()).toMatchObject({ telling: second, isPlaying: true });
  voice.player.pause();
  narrator.setInFront(false);
  narrator.setInFront(true);
  expect(voice.state.playing).toBe(false);
});

test("closing a paused narration reports nothing new, however its clock wavers", () => {
  const { voice, places, narrator } = setUp();
  narrator.start(second, 7);
  voice.reportTime(9);
  narrator.toggle();
  // The pause has already saved 9, and so small a step back does not count as movement.
  voice.reportTime(8.99994);
  narrator.stop();
  expect(places).toEqual([["p1", 9]]);
});

test("an address that has run out is renewed once without a word, then the learner decides", async () => {
  const { voice, renewals, narrator } = setUp();
  narrator.start(second, 7);
  voice.fail();
  // So a browser ends what has failed.
  voice.player.pause();
  await new Promise(setImmediate);
  expect([voice.state.source?.url, voice.player.currentTime, voice.state.playing]).toEqual([
    "fresh",
    7,
    true,
  ]);
  // Only start allows another silent renewal, and the fresh address was opened without it, so this
  // failure is shown.
  voice.fail();
  await new Promise(setImmediate);
  expect([narrator.getState().hasFailed, renewals.length]).toEqual([true, 1]);
  await narrator.retry();
  expect(narrator.getState()).toMatchObject({ hasFailed: false, isReady: true, seconds: 7 });
});

test("waits for a paragraph that is still being spoken, unless the learner turns to something else", () => {
  let following: Telling | "soon" = "soon";
  const { voice, main, narrator, finish } = setUp(() => following);
  // Following up while the answer is still "soon" must keep waiting; only afterwards does the next
  // paragraph become available.
  const hearTheEnd = () => {
    following = "soon";
    narrator.start(first);
    finish(12);
    narrator.followUp();
    expect([narrator.getState().isWaiting, voice.state.playing]).toEqual([true, false]);
    following = second;
  };
  hearTheEnd();
  narrator.followUp();
  expect(narrator.getState()).toMatchObject({ telling: second, isPlaying: true, isWaiting: false });
  // Seeking and the app's player both end the waiting, so the later followUp finds nothing to do
  // although the second paragraph is ready.
  for (const turnAway of [() => narrator.seek(3), () => main.player.play()]) {
    main.player.pause();
    hearTheEnd();
    turnAway();
    narrator.followUp();
    expect(narrator.getState()).toMatchObject({ telling: first, isPlaying: false, isWaiting: false });
  }
});
