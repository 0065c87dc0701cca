import { createListeners } from "@/platform/listeners";

/** "checking" lasts from the start until the stored session is settled; "authenticated" covers an offline start too. */
export type AuthStatus = "checking" | "authenticated" | "unauthenticated";

let status: AuthStatus = "checking";
const statusListeners = createListeners();

export const getAuthStatus = () => status;
export const subscribeAuthStatus = statusListeners.subscribe;

/** For the session service alone, which changes more than the status. */
export function publishAuthStatus(next: AuthStatus) {
  if (next === status) return;
  status = next;
  statusListeners.notify();
}

// Grows whenever a session begins or ends. Work that began under an earlier generation discards its result.
let generation = 0;
const revalidationListeners = createListeners();

export const sessionGeneration = () => generation;
export const advanceSessionGeneration = () => void generation++;
export const subscribeSessionRevalidation = revalidationListeners.subscribe;

/** Reports a refused call of this generation. A refusal that belongs to an earlier session says nothing about ours. */
export function requestSessionRevalidation(refusedGeneration: number) {
  if (refusedGeneration === generation) revalidationListeners.notify();
}

const sessionCookieNames = ["better-auth.session_token", "__Secure-better-auth.session_token"];

export const platformStoredSessionMayExist = (cookie: string) =>
  cookie.split(";").some((piece) => sessionCookieNames.includes(piece.split("=")[0]?.trim() ?? ""));
