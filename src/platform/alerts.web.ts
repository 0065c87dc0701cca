import type { AlertRequest } from "./alerts";
import { type ReadableStore, Store } from "./store";

// Requests wait in line: a second alert must not swallow the first one's buttons.
const waiting = new Store<readonly AlertRequest[]>([]);

export function showAlert(request: AlertRequest) {
  waiting.set([...waiting.getState(), request]);
}

export const currentAlert: ReadableStore<AlertRequest | undefined> = {
  getState: () => waiting.getState()[0],
  subscribe: waiting.subscribe,
};

export function closeAlert() {
  waiting.set(waiting.getState().slice(1));
}
