import { createListeners } from "@/platform/listeners";

// On trains and in hotels a phone is connected, and yet nothing of ours answers. Only waiting tells.
let silent = false;
const listeners = createListeners();

/** Whether the server kept silent when somebody last waited for it. */
export const isServerSilent = () => silent;

export function noteServerSilence() {
  silent = true;
}

export function noteServerAnswer() {
  if (!silent) return;
  silent = false;
  listeners.notify();
}

/** Calls back when the server answers again; returns the function that ends it. */
export const subscribeServerAnswer = listeners.subscribe;
