let notice = false;
const listeners = new Set<() => void>();

/** Whether the learner is still to be told that their account was deleted. */
export const getAccountDeletionNotice = () => notice;

export function setAccountDeletionNotice(shown: boolean) {
  if (shown === notice) return;
  notice = shown;
  for (const listener of listeners) listener();
}

export function subscribeAccountDeletionNotice(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

const beginLogin = () => true;

/** Answers with the gate that every sign-in passes: it says whether the sign-in may begin. */
export const useDeletionReceiptRecovery = () => beginLogin;
