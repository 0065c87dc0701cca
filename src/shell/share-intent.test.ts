/**
 * Checks which links `redirectSystemPath` turns into the import screen and which it passes on,
 * with the session cookie cut out. The store of waiting shares is replaced by `mockPending`, which
 * is empty by default, so the link alone decides unless a test fills it or makes it throw.
 */
const mockPending = jest.fn((): unknown[] => []);
// `pending` looks up `mockPending` only when it is called, because Jest lifts this mock above the
// line that creates it.
jest.mock("@/platform/incoming-shares", () => ({ incomingShares: { pending: () => mockPending() } }));

import { redirectSystemPath } from "./share-intent";

const importScreen = /^\/import\?shareNonce=\d+$/;

test.each(["brimvex://expo-sharing", "/expo-sharing?x=1", "EXPO-SHARING#top", "expo-sharing/file"])(
  "%s opens the import screen with a nonce",
  (path) => {
    expect(redirectSystemPath({ path })).toMatch(importScreen);
  },
);

test("an app that starts while a share waits opens the import screen, and links that come later open themselves", () => {
  mockPending.mockImplementationOnce(() => {
    throw new Error("It cannot be unpacked.");
  });
  expect(redirectSystemPath({ path: "brimvex:///", initial: true })).toMatch(importScreen);
  mockPending.mockReturnValue([{}]);
  expect(redirectSystemPath({ path: "brimvex:///", initial: true })).toMatch(importScreen);
  // The share still waits here, but without `initial` the store is not asked, so the link stays as
  // it is.
  expect(redirectSystemPath({ path: "brimvex://reader", initial: false })).toBe("brimvex://reader");
  // The return value would outlive this test and send every row below to the import screen, as
  // they all pass `initial: true`.
  mockPending.mockReturnValue([]);
});

// In the row with two cookies both fall in one match that ends in `&`, so the `?` is put back
// before `a=1`. In the row before it the match ends at `#`, and its leading `&` goes too.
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
  expect(redirectSystemPath({ path, initial: true })).toBe(opened);
});
