import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { onboardingDraftPrefix } from "@/model/onboarding-draft";
import type { KeyValueStore } from "@/platform/key-value-store";
import { throwIfAborted, withinLimit } from "@/platform/signals";
import { isNetworkFailure } from "../transport/network-failure";
import { noteServerSilence } from "../transport/server-silence";
import { type AuthReplyError, AuthRequestError } from "./auth-request-error";
import {
  type AuthStatus,
  advanceSessionGeneration,
  getAuthStatus,
  platformStoredSessionMayExist,
  publishAuthStatus,
  sessionGeneration,
} from "./auth-status";
import type { AuthStorage } from "./coded-secure-store";
import {
  clearOfflineAccount,
  offlineOwnerId,
  rememberOfflineAccount,
  restoreOfflineAccount,
} from "./offline-account";
import { sessionKeyPrefix } from "./session-keys";
import { readSessionReply, refusesSession, type SessionData } from "./session-reply";

/** For a cookie text that comes from elsewhere. The app itself does not call it. */
export { platformStoredSessionMayExist as hasBetterAuthSessionCookie } from "./auth-status";

const signOutLimit = 12_000;
/** How long a start waits for the server. Later answers still decide. */
const startLimit = 4_000;

export type SessionInputs = {
  client: {
    readCookie(): Promise<string>;
    /** Rejects when no answer arrives. */
    readSession(options: { fresh: boolean; signal: AbortSignal | undefined }): Promise<AuthReply>;
    signOut(signal: AbortSignal): Promise<AuthReply>;
    /** Makes the client report this user from now on. */
    showSession(session: Pick<SessionData, "user">): void;
    forgetSession(): Promise<void>;
  };
  cache: QueryClient;
  /** What the cache holds about the session itself: dropped at every change of the status. */
  sessionKeys: QueryKey[];
  authStorage: Pick<AuthStorage, "getItem" | "setItem" | "deleteItem">;
  localStore: Pick<KeyValueStore, "getAllKeys" | "removeItems">;
  consumeAcquisition(): void;
};

type AuthReply = { data: unknown; error: AuthReplyError | null };

/** The only code that changes the authentication status. The latest change wins over every answer still on its way. */
export function createSessionService({
  client,
  cache,
  sessionKeys,
  authStorage,
  localStore,
  consumeAcquisition,
}: SessionInputs) {
  let signingOut: Promise<void> | null = null;
  /** Whom the server has confirmed since the status last changed. */
  let confirmedUserId: string | undefined;

  function setAuthStatus(status: AuthStatus) {
    if (status === getAuthStatus()) return;
    confirmedUserId = undefined;
    if (status === "authenticated") consumeAcquisition();
    advanceSessionGeneration();
    for (const queryKey of sessionKeys) cache.removeQueries({ queryKey });
    publishAuthStatus(status);
  }

  async function hasStoredSession() {
    return platformStoredSessionMayExist(await client.readCookie());
  }

  /**
   * Settles the status by the stored session. Answers with the session that the server confirmed, with the offline
   * marker when the server cannot be reached, and with null when there is none or another change came first.
   *
   * At a start, a network on which others answer in the server's place, or nobody does, counts as none: it must not keep
   * a learner from their downloads. Later on, such a network changes nothing.
   */
  async function getVerifiedStoredSession(
    signal?: AbortSignal,
    fresh = false,
  ): Promise<SessionData | { offline: true } | null> {
    if (signingOut) return null;
    const generation = sessionGeneration();
    const stored = await hasStoredSession();
    throwIfAborted(signal);
    if (generation !== sessionGeneration()) return null;
    if (!stored) {
      // What a session has left in the cache must not greet the next account.
      if (fresh || getAuthStatus() === "authenticated") await clearLocalSession();
      else setAuthStatus("unauthenticated");
      return null;
    }

    const isStart = getAuthStatus() === "checking";
    const read = (limited?: AbortSignal) => client.readSession({ fresh, signal: limited });
    const reading = isStart ? withinLimit(startLimit, read, signal) : read(signal);
    const reply = await reading.catch((failure: unknown) => ({ failure }));
    // The reading may have renewed the cookie.
    const cookie = await client.readCookie();
    throwIfAborted(signal);
    if (generation !== sessionGeneration()) return null;

    const goOnOffline = () => {
      noteServerSilence();
      restoreOfflineAccount(authStorage, cookie);
      const ownerId = offlineOwnerId.getState();
      // The client has asked nobody but the server. Screens that wait for the learner's id would load for ever.
      if (isStart && ownerId) client.showSession({ user: { id: ownerId } });
      setAuthStatus("authenticated");
      return { offline: true } as const;
    };
    if ("failure" in reply) {
      if (isStart || isNetworkFailure(reply.failure, signal)) return goOnOffline();
      throw reply.failure;
    }
    const { data, error } = reply;
    if (error && !refusesSession(error)) {
      // The service's own errors carry a code.
      if (isStart && !error.code) return goOnOffline();
      throw new AuthRequestError(error);
    }
    const session = error ? null : readSessionReply(data);
    if (session) {
      rememberOfflineAccount(session, authStorage, cookie);
      client.showSession(session);
      setAuthStatus("authenticated");
      // Another tab of the browser has changed the account: what this one shows is still the former learner's.
      if (confirmedUserId && confirmedUserId !== session.user.id) void cache.resetQueries();
      confirmedUserId = session.user.id;
      return session;
    }
    await clearLocalSession();
    return null;
  }

  async function clearLocalSession() {
    advanceSessionGeneration();
    try {
      await cache.cancelQueries();
      cache.clear();
      const keys = await localStore.getAllKeys();
      const prefixes = [onboardingDraftPrefix, sessionKeyPrefix];
      await localStore.removeItems(keys.filter((key) => prefixes.some((prefix) => key.startsWith(prefix))));
    } finally {
      try {
        await clearStoredAuthData();
      } finally {
        // Screens stay mounted until the status is published and may have refilled the cache by the old session.
        cache.clear();
        setAuthStatus("unauthenticated");
      }
    }
  }

  async function clearStoredAuthData() {
    const outcomes = await Promise.allSettled([clearOfflineAccount(authStorage), client.forgetSession()]);
    for (const outcome of outcomes) if (outcome.status === "rejected") throw outcome.reason;
  }

  /** Signs out on the server and on the device. The device is cleared in any case; only then a failure is reported. */
  function clearSession() {
    // A second tap joins the first: left to itself it could end the session of the next account.
    signingOut ??= signOut().finally(() => {
      signingOut = null;
    });
    return signingOut;
  }

  async function signOut() {
    advanceSessionGeneration();
    const generation = sessionGeneration();
    try {
      const { error } = await withinLimit(signOutLimit, client.signOut);
      if (error) throw new AuthRequestError(error);
    } finally {
      // Otherwise the session has ended in another way meanwhile, and the next one may have begun.
      if (generation === sessionGeneration()) await clearLocalSession();
    }
  }

  return { setAuthStatus, hasStoredSession, getVerifiedStoredSession, clearSession };
}
