/*
 * Checks that useMoment moves on when a turning point is reached. Fake timers carry the clock
 * through days at once, and hearServerTime supplies a server clock that differs from the device's.
 */
import { act, renderHook } from "@testing-library/react-native";
import { hearServerTime } from "@/server/transport/server-clock";
import { useMoment } from "./use-moment";

const day = 86_400_000;

beforeEach(() => jest.useFakeTimers({ now: Date.UTC(2026, 0, 1) }));
afterEach(() => jest.useRealTimers());

test("a turning point is noticed when it comes, also beyond what one timer can wait", () => {
  // Forty days are more than one setTimeout can hold, about 24.8 days, so the late point needs
  // more than one timer.
  const start = Date.now();
  const [soon, late] = [start + 5 * day, start + 40 * day].map((time) => new Date(time).toISOString());
  const { result } = renderHook(() => useMoment(start, soon, undefined, late));
  // Days count from the start, not from the last call, so after(5) advances just 0.1 day after
  // after(4.9).
  const after = (days: number) => {
    act(() => jest.advanceTimersByTime(start + days * day - Date.now()));
    return result.current;
  };
  expect(after(4.9)).toBe(start);
  expect(after(5)).toBe(start + 5 * day);
  expect(after(39.9)).toBeLessThan(start + 40 * day);
  expect(after(40)).toBe(start + 40 * day);
  // No timer may remain once the last turning point has passed.
  expect(jest.getTimerCount()).toBe(0);
});

test("what the cache has kept past its end is seen to be over", () => {
  const end = new Date(Date.now() - day).toISOString();
  const { result } = renderHook(() => useMoment(Date.now() - 2 * day, end));
  act(() => jest.advanceTimersByTime(1));
  expect(result.current).toBeGreaterThanOrEqual(Date.parse(end));
});

test("a phone's clock that is wrong does not move the turning points", () => {
  const told = (time: number) =>
    hearServerTime(new Response(null, { headers: { date: new Date(time).toUTCString() } }));
  // The server's clock is three days behind the device's, and the hook has to follow the server's.
  const start = Date.now() - 3 * day;
  told(start);
  const { result } = renderHook(() => useMoment(Date.now(), new Date(start + day).toISOString()));
  expect(result.current).toBe(start);
  act(() => jest.advanceTimersByTime(day));
  expect(result.current).toBe(start + day);
  // Brings the server time level with the device's, so the three-day difference does not carry on
  // past this test.
  told(Date.now());
});
