import type { ReaderProgressSession } from "./progress-version";

const listeners = new WeakMap<ReaderProgressSession, Set<() => void>>();

/** Calls back when the session's positions are refused for good; returns the function that ends it. */
export function subscribeReaderProgressConflict(session: ReaderProgressSession, listener: () => void) {
  const subscribed = listeners.get(session) ?? new Set();
  listeners.set(session, subscribed.add(listener));
  return () => void subscribed.delete(listener);
}

export function markReaderConflict(session: ReaderProgressSession) {
  session.conflicted = true;
  for (const listener of listeners.get(session) ?? []) listener();
}
