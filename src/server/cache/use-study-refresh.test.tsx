/*
 * Checks when useStudyRefresh calls its refetch function and when useLocalDate moves to a new day.
 * The tests steer the clock and two more inputs: mockFocused, which takes effect at the next
 * render, and moveApp, which sets the app's state and then tells the listeners. All are reset
 * before each test, so each starts in view, active and ten seconds before a local midnight.
 */
import { useQuery } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import { AppState, type AppStateStatus } from "react-native";
import { renderWithCache } from "../data/fake-server";
import { useLocalDate } from "./use-local-date";
import { useStudyRefresh } from "./use-study-refresh";

let mockFocused = true;
// Jest lifts this call above the imports and allows its factory an outer variable whose name
// begins with "mock"; the value is read at each render.
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocused }));

const listeners = new Set<(state: AppStateStatus) => void>();
const moveApp = (state: AppStateStatus) =>
  act(() => {
    AppState.currentState = state;
    // The copy fixes who hears this change, even if a listener subscribes or unsubscribes
    // meanwhile.
    for (const listener of [...listeners]) listener(state);
  });

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 7, 23, 59, 50) });
  mockFocused = true;
  AppState.currentState = "active";
  listeners.clear();
  jest.spyOn(AppState, "addEventListener").mockImplementation((_type, listener) => {
    listeners.add(listener as never);
    return { remove: () => listeners.delete(listener as never) } as never;
  });
});
afterEach(() => jest.useRealTimers());

test("a screen refetches when it comes into view, and on the app's return only while it is in view", () => {
  const refetch = jest.fn();
  const screen = renderHook(() => useStudyRefresh(refetch));
  expect(refetch).toHaveBeenCalledTimes(1);
  moveApp("background");
  moveApp("active");
  expect(refetch).toHaveBeenCalledTimes(2);

  mockFocused = false;
  screen.rerender({});
  moveApp("background");
  moveApp("active");
  expect(refetch).toHaveBeenCalledTimes(2);
  mockFocused = true;
  screen.rerender({});
  expect(refetch).toHaveBeenCalledTimes(3);
});

test("a screen opened again does not wait for a request that hangs from its last opening", async () => {
  // The first request never settles and the second brings "new". The initial data is still fresh,
  // so mounting alone fetches nothing: both requests come from the hook.
  const queryFn = jest.fn(async () => "new").mockReturnValueOnce(new Promise(() => {}));
  const { result, rerender } = renderWithCache(() => {
    const { data, refetch } = useQuery({ queryKey: ["x"], queryFn, initialData: "old", staleTime: 60_000 });
    useStudyRefresh(refetch);
    return data;
  });
  for (mockFocused of [false, true]) rerender({});
  await act(() => jest.advanceTimersByTimeAsync(1));
  expect(result.current).toBe("new");
});

test("a new function is no occasion to refetch, but the one that the next occasion calls", () => {
  const [first, second] = [jest.fn(), jest.fn()];
  const screen = renderHook(useStudyRefresh, { initialProps: first });
  screen.rerender(second);
  expect(second).not.toHaveBeenCalled();
  moveApp("background");
  moveApp("active");
  expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

// The timer waits max(1000, resetIn + 100) ms: 10_100 for a moment 10_000 ahead, and 1000, not
// -4900, for one that is 5000 past.
test.each([
  ["at the moment its data goes out of date", 10_000, 10_100, "active", 1],
  ["not in a loop for a moment that has passed", -5_000, 1_000, "active", 1],
  ["not while the app is away", 10_000, 10_100, "background", 0],
] as const)("a screen refetches %s", (_name, resetIn, firesAfter, state, calls) => {
  const refetch = jest.fn();
  renderHook(() => useStudyRefresh(refetch, true, Date.now() + resetIn));
  // Forgets the call made on mounting, so that the timer's calls are counted alone.
  refetch.mockClear();
  moveApp(state);
  act(() => jest.advanceTimersByTime(firesAfter - 1));
  expect(refetch).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1));
  expect(refetch).toHaveBeenCalledTimes(calls);
});

test("the local date changes after midnight, and at once after a night in the background", () => {
  const { result } = renderHook(() => useLocalDate());
  act(() => jest.advanceTimersByTime(10_099));
  expect(result.current.getDate()).toBe(7);
  act(() => jest.advanceTimersByTime(1));
  expect(result.current.getDate()).toBe(8);

  moveApp("background");
  // Moves the clock without running timers, so the new date must come from the app's return.
  jest.setSystemTime(new Date(2026, 2, 9, 7));
  moveApp("active");
  expect(result.current.getDate()).toBe(9);
});
