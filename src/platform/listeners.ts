export type Listeners = ReturnType<typeof createListeners>;

/** Who wants to hear of a change. */
export function createListeners() {
  const listeners = new Set<() => void>();
  return {
    /** Returns what ends the subscription. */
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    notify() {
      // Whoever subscribes while the round is on hears of the next change; whoever leaves hears no more.
      for (const listener of [...listeners]) if (listeners.has(listener)) listener();
    },
  };
}
