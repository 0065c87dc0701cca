/*
 * Checks how playback times are shown and kept within the media, including lengths that are not
 * known yet.
 */
import { clampPlaybackPosition, formatPlaybackTime, playbackSliderRange } from "./playback-time";

test.each([
  [-3, "0:00"],
  [Number.NaN, "0:00"],
  [59.9, "0:59"],
  [61, "1:01"],
  [3600, "1:00:00"],
  [36_061, "10:01:01"],
])("%s seconds read %s", (seconds, text) => expect(formatPlaybackTime(seconds)).toBe(text));

test("a position stays inside the media, as far as its length is known", () => {
  expect(clampPlaybackPosition(70, 60)).toBe(60);
  // NaN as the length sets no upper limit.
  expect(clampPlaybackPosition(70, Number.NaN)).toBe(70);
  expect(clampPlaybackPosition(Number.NaN, 60)).toBe(0);
  // Even at length 0 the slider keeps a range above zero.
  expect(playbackSliderRange(5, 0)).toEqual({ maximum: 1, value: 0 });
});
