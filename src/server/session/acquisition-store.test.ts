/*
 * Checks how the store picks between a kept source and a newly offered one, and how raw values are
 * normalised. Time is passed in as `now`, so the limits can be tested to the millisecond.
 */
import { createAcquisitionStore, parseAcquisitionSource } from "./acquisition-store";

const month = 30 * 24 * 60 * 60 * 1000;
const now = 1_800_000_000_000;

function setUp(stored = "") {
  // The methods read `storage` itself, so a test can set `full` later and the store notices.
  const storage = {
    stored,
    full: false,
    getItem: () => storage.stored,
    setItem(_key: string, value: string) {
      if (storage.full) throw new Error("No space");
      storage.stored = value;
    },
  };
  return { storage, store: createAcquisitionStore(storage, parseAcquisitionSource) };
}

test.each([
  [" NewsLetter.May ", "newsletter.may"],
  ["a".repeat(101), undefined],
  [".hidden", undefined],
  ["two words", undefined],
  [["a", "b"], undefined],
])("the source %j is read as %s", (value, expected) => {
  expect(parseAcquisitionSource(value)).toBe(expected);
});

// The window excludes its end: an age of `month - 1` still counts, `month` does not. "friend" has
// no colon, so its time is read from "frien", gives NaN and fails the age check.
test.each([
  ["an earlier one stays", `${now - month + 1}:friend`, "friend"],
  ["one of 30 days ago gives way", `${now - month}:friend`, "poster"],
  ["one from the future does not count", `${now + 1}:friend`, "poster"],
  ["a damaged one does not count", "friend", "poster"],
])("of two sources, %s", (_name, stored, kept) => {
  const { storage, store } = setUp(stored);
  expect(store.remember({ source: "poster", capturedAt: now }, now)?.source).toBe(kept);
  expect(storage.stored).toContain(`:${kept}`);
});

test("a source that cannot be stored is kept for this run, until it is used", () => {
  const { storage, store } = setUp();
  storage.full = true;
  store.remember({ source: "poster", capturedAt: now }, now);
  expect(store.remember(undefined, now)?.source).toBe("poster");
  store.clear();
  expect(store.remember(undefined, now)).toBeUndefined();
});
