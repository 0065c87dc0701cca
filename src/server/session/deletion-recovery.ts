import { createListeners } from "@/platform/listeners";

let notice = false;
const listeners = createListeners();

/** Whether the learner is still to be told that their account was deleted. */
export const getAccountDeletionNotice = () => notice;

export function setAccountDeletionNotice(shown: boolean) {
  if (shown === notice) return;
  notice = shown;
  listeners.notify();
}

export const subscribeAccountDeletionNotice = listeners.subscribe;

const beginLogin = () => true;

/** Answers with the gate that every sign-in passes: it says whether the sign-in may begin. */
export const useDeletionReceiptRecovery = () => beginLogin;
