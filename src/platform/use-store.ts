import { useSyncExternalStore } from "react";
import type { ReadableStore } from "./store";

/** What a store shows now. With `select` the widget is drawn anew only when that part changes. */
export function useStore<State>(store: ReadableStore<State>): State;
export function useStore<State, Part>(store: ReadableStore<State>, select: (state: State) => Part): Part;
export function useStore<State>(
  { getState, subscribe }: ReadableStore<State>,
  select?: (state: State) => unknown,
) {
  const read = select ? () => select(getState()) : getState;
  return useSyncExternalStore(subscribe, read, read);
}
