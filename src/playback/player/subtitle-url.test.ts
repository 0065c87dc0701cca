/*
 * Checks that a subtitle file is found again in a fresh record by its identity, not by its full
 * signed URL.
 */
import { matchingSubtitleUrl } from "./subtitle-url";

const signed = (path: string, date = "20250101T000000Z") =>
  `https://media.test/${path}?X-Amz-Date=${date}&X-Amz-Expires=900&X-Amz-Signature=f`;

test("finds the same subtitle file in a fresh record, whatever the phone's clock says of its URL", () => {
  const episode = (url: string) => ({
    subtitleUrl: null,
    subtitles: {
      english: { url: null, srtUrl: signed("subs/en2.srt") },
      chinese: { url, srtUrl: null },
    },
  });
  const previous = signed("subs/zh.vtt", "20240101T000000Z");
  const fresh = signed("subs/zh.vtt");
  expect(matchingSubtitleUrl(previous, episode(fresh))).toBe(fresh);
  // The first names the right file but carries no signature; the second is signed but names
  // another file.
  for (const useless of ["https://media.test/subs/zh.vtt", signed("other.vtt")]) {
    expect(() => matchingSubtitleUrl(previous, episode(useless))).toThrow("Subtitle is no longer available");
  }
});
