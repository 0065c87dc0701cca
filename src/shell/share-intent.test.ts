import { redirectSystemPath } from "./share-intent";

test.each(["brimvex://expo-sharing", "/expo-sharing?x=1", "EXPO-SHARING#top", "expo-sharing/file"])(
  "%s opens the import screen with a nonce",
  (path) => {
    expect(redirectSystemPath({ path })).toMatch(/^\/import\?shareNonce=\d+$/);
  },
);

test.each([
  ["/expo-sharingx", "/expo-sharingx"],
  ["/reader/expo-sharing", "/reader/expo-sharing"],
  ["brimvex://login?ref=12345678", "brimvex://login?ref=12345678"],
  ["brimvex://login?cookie=session%3Dsecret", "brimvex://login"],
  ["brimvex://login?a=1&cookie=session%3Dsecret&ref=12345678#x", "brimvex://login?a=1&ref=12345678#x"],
  ["brimvex://login?a=1&cookie=secret#x", "brimvex://login?a=1#x"],
  ["brimvex://login?cookie=secret&Cookie=other&a=1", "brimvex://login?a=1"],
  ["/material-search?q=why?", "/material-search?q=why?"],
])("%s opens %s", (path, opened) => {
  expect(redirectSystemPath({ path })).toBe(opened);
});
