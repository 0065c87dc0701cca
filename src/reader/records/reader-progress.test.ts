/*
 * Checks how long a save is waited for and which key a saved place gets. The waiting runs on fake
 * timers, so the twelve seconds pass at once.
 */
import { readerResumeKey, withReaderProgressDeadline } from "./reader-progress";

test("a save of a place is waited for twelve seconds, or until its reader gives up", async () => {
  jest.useFakeTimers();
  // Never settles, so only the deadline or the reader's abort can end the wait. It keeps each
  // signal it is handed, to show later that both were aborted.
  const never = (signal: AbortSignal) => {
    signals.push(signal);
    return new Promise<never>(() => {});
  };
  const signals: AbortSignal[] = [];
  const late = withReaderProgressDeadline(never, new AbortController().signal);
  jest.advanceTimersByTime(12_000);
  await expect(late).rejects.toThrow("服务器没有及时回应。");

  const reader = new AbortController();
  const left = withReaderProgressDeadline(never, reader.signal);
  reader.abort();
  await expect(left).rejects.toThrow("Request cancelled");
  expect(signals.map(({ aborted }) => aborted)).toEqual([true, true]);

  // This reader has already given up, so the save is refused before it starts: the list of signals
  // stays at two.
  await expect(withReaderProgressDeadline(never, reader.signal)).rejects.toMatchObject({
    name: "AbortError",
  });
  expect(signals).toHaveLength(2);
  await expect(withReaderProgressDeadline(async () => "saved", new AbortController().signal)).resolves.toBe(
    "saved",
  );
  // A wait that has ended, even by success, must leave no timer behind.
  expect(jest.getTimerCount()).toBe(0);
});

test("each saved place has a key of its own", () => {
  const cfi = "epubcfi(/6/2!/4/2)";
  const ebookLocator = { kind: "epub" as const, contentChecksum: "0".repeat(64), cfi };
  expect(readerResumeKey(null)).toBe("");
  expect(readerResumeKey({ percent: 40 })).toBe("[null,40]");
  expect(readerResumeKey({ percent: 40, sectionId: "s" })).toBe('["s",40]');
  // The offset is a third entry only when it is there and not 0, so a place without one keeps the
  // two-part key.
  expect(readerResumeKey({ percent: 40, sectionId: "s", sectionOffset: 7 })).toBe('["s",40,7]');
  // A locator outranks the rest: the 40 percent is not in the key.
  expect(readerResumeKey({ percent: 40, ebookLocator })).toBe(JSON.stringify(["0".repeat(64), cfi]));
});
