import { createListeners, type Listeners } from "@/platform/listeners";
import type { ReaderProgressSession } from "./progress-version";

const listeners = new WeakMap<ReaderProgressSession, Listeners>();

/** Calls back when the session's positions are refused for good; returns the function that ends it. */
export function subscribeReaderProgressConflict(session: ReaderProgressSession, listener: () => void) {
  const subscribed = listeners.get(session) ?? createListeners();
  listeners.set(session, subscribed);
  return subscribed.subscribe(listener);
}

export function markReaderConflict(session: ReaderProgressSession) {
  session.conflicted = true;
  listeners.get(session)?.notify();
}
