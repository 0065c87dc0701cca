import { createListeners } from "@/platform/listeners";
import { Store } from "@/platform/store";

/** "checking" lasts from the start until the stored session is settled; "authenticated" covers an offline start too. */
export type AuthStatus = "checking" | "authenticated" | "unauthenticated";

/** The session service alone publishes it, since more changes with it. */
export const {
  getState: getAuthStatus,
  subscribe: subscribeAuthStatus,
  set: publishAuthStatus,
} = new Store<AuthStatus>("checking");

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
