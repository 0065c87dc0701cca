/*
 * Tests the play button's clip with a fake player. One log takes both the player's calls and the
 * states shown, so the order between them can be checked. The current clip is shared by the whole
 * module, so each test ends with nothing playing.
 */
import { createDictionaryClip } from "./dictionary-clip";

type Options = Parameters<typeof createDictionaryClip>[0];

function clip(url?: string) {
  const log: string[] = [];
  let events: Parameters<Options["play"]>[1] | undefined;
  const button = createDictionaryClip({
    url,
    play: (address, reports) => {
      log.push(`play ${address}`);
      events = reports;
      return () => log.push("silence");
    },
    // An error is logged in place of its status, which is idle at that point.
    onChange: ({ status, error }) => log.push(error ?? status),
  });
  const press = (findUrl: () => Promise<string> = async () => "found") => button.press(findUrl);
  // A function, because the player's callbacks don't exist until something has been played.
  return { ...button, log, press, sound: () => events };
}

test("a press plays and the next one stops; at its end the clip can be played again", async () => {
  const word = clip(" word.wav ");
  await word.press();
  await word.press();
  expect(word.log).toEqual(["playing", "play word.wav", "silence", "idle"]);
  await word.press();
  word.sound()?.onEnd();
  // A sound that ends by itself goes through the same stop as a press, hence "silence" here too.
  expect(word.log.slice(-2)).toEqual(["silence", "idle"]);
});

test("another button's press silences the one that plays or loads, and a late address is dropped", async () => {
  // The blank address trims to nothing, so the second clip has to ask for one and can be caught
  // while loading.
  const [first, second, third] = [clip("first"), clip(" "), clip("third")];
  await first.press();
  let answer = (_url: string) => {};
  const loading = second.press(() => new Promise((resolve) => (answer = resolve)));
  expect(first.log.slice(-2)).toEqual(["silence", "idle"]);
  await third.press();
  answer("late");
  await loading;
  expect(second.log).toEqual(["loading", "idle"]);
  third.stop();
});

test("failures are shown until the next press, and a found address is kept", async () => {
  const word = clip();
  await word.press(() => Promise.reject(new Error("请先登录。")));
  expect(word.log).toEqual(["loading", "请先登录。"]);
  await word.press(() => Promise.reject(new Error()));
  expect(word.log.at(-1)).toBe("发音加载失败，请重试。");
  await word.press();
  word.sound()?.onError();
  expect(word.log.at(-1)).toBe("发音播放失败，请重试。");
  // The earlier playback error didn't discard the address "found", so this failing search is never
  // called.
  await word.press(() => Promise.reject(new Error("asked again")));
  expect(word.log.at(-1)).toBe("play found");
  word.stop();
});
