/*
 * Runs the gradual cutting under fake timers, with a generator of numbered pages that can throw
 * once they run out.
 */
import { createGradualPages } from "./gradual-pages";
import type { ReaderPage } from "./reader-pages";

beforeEach(() => jest.useFakeTimers());

function* numbered(count: number, fault?: Error) {
  for (let index = 0; index < count; index++) yield { id: String(index) } as ReaderPage;
  if (fault) throw fault;
}

test("a long text has its first pages at once, and all of them after a while", () => {
  const { getState, subscribe } = createGradualPages(numbered(1000));
  const first = getState();
  expect(first.isWhole).toBe(false);
  expect(first.pages.length).toBeGreaterThan(0);

  // Somebody leaves in between, and comes back.
  const leave = subscribe(() => {});
  jest.advanceTimersToNextTimer();
  leave();
  // Hears of 120, 200, 320, 480, 720 and 1000 pages, so six calls: news waits until there are 1.5
  // times as many.
  const listen = jest.fn();
  subscribe(listen);
  jest.runAllTimers();
  expect(getState()).toEqual({ isWhole: true, pages: [...numbered(1000)] });
  // The screen lists all pages anew each time.
  expect(listen.mock.calls.length).toBeLessThan(10);
  // The first state holds a copy, which later cutting must not lengthen.
  expect(first.pages.length).toBeLessThan(1000);
});

test("a fault further on reaches who asks for the pages", () => {
  const { getState, subscribe } = createGradualPages(numbered(1000, new Error("no text")));
  subscribe(() => {});
  jest.runAllTimers();
  // Passed uncalled, because toThrow has to call it.
  expect(getState).toThrow("no text");
});
