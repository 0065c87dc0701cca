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
      // A listener that comes during the round hears of the next change; one that has left hears no more.
      for (const listener of [...listeners]) if (listeners.has(listener)) listener();
    },
  };
}
