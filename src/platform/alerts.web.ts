import type { AlertRequest } from "./alerts";
import { createListeners } from "./listeners";

// Requests wait in line: a second alert must not swallow the first one's buttons.
let waiting: AlertRequest[] = [];
const listeners = createListeners();

export function showAlert(request: AlertRequest) {
  waiting = [...waiting, request];
  listeners.notify();
}

export const subscribeAlert = listeners.subscribe;

export const currentAlert = () => waiting[0] ?? null;

export function closeAlert() {
  waiting = waiting.slice(1);
  listeners.notify();
}
