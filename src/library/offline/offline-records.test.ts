/*
 * Checks that the extension comes from the end of the path, in lower case, and otherwise from the
 * media kind.
 */
import { offlineMediaName } from "./offline-records";

test.each([
  ["https://media.test/a.b/Talk.M4A?X-Amz-Date=1&name=x.mp4", "audio", "media.m4a"],
  ["https://media.test/talk.exe", "audio", "media.mp3"],
  ["https://media.test/v1.mp3/film#a.ogg", "video", "media.mp4"],
] as const)("%s as %s is kept as %s", (url, mediaKind, name) =>
  expect(offlineMediaName(url, mediaKind)).toBe(name),
);
