import type { AlertRequest } from "./alerts";

// Requests wait in line: a second alert must not swallow the first one's buttons.
let waiting: AlertRequest[] = [];
const listeners = new Set<() => void>();
const publish = () => {
  for (const listener of listeners) listener();
};

export function showAlert(request: AlertRequest) {
  waiting = [...waiting, request];
  publish();
}

export function subscribeAlert(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const currentAlert = () => waiting[0] ?? null;

export function closeAlert() {
  waiting = waiting.slice(1);
  publish();
}
