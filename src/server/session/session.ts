import { hasRunBefore, noteFirstRun } from "@/platform/installation";
import { keyValueStore } from "@/platform/key-value-store";
import { removeStoredValues } from "@/platform/stored-value";
import { queryClient } from "../cache/query-client";
import { mobileLearningPreferencesKey, onboardingSessionKey } from "../cache/query-keys";
import { consumeMobileAcquisition } from "./acquisition-source";
import {
  authClient,
  type ClientSession,
  forgetStoredSession,
  readStoredCookie,
  showSession,
} from "./auth-client";
import { authStorage } from "./auth-storage";
import { createSessionService } from "./session-service";

/** The app's one session service. */
export const { setAuthStatus, hasStoredSession, getVerifiedStoredSession, clearSession } =
  createSessionService({
    client: {
      readCookie: readStoredCookie,
      readSession: ({ fresh, signal }) =>
        authClient.getSession({ query: fresh ? { disableCookieCache: true } : {}, fetchOptions: { signal } }),
      signOut: (signal) => authClient.signOut({ fetchOptions: { signal } }),
      showSession: (session) => showSession(session as ClientSession),
      forgetSession: forgetStoredSession,
    },
    cache: queryClient,
    sessionKeys: [mobileLearningPreferencesKey, onboardingSessionKey],
    authStorage,
    localStore: { getAllKeys: keyValueStore.getAllKeys, removeItems: removeStoredValues },
    consumeAcquisition: consumeMobileAcquisition,
  });

/**
 * An iPhone keeps the protected store of a deleted app. What is left must not sign anybody in when the app is installed
 * anew: the phone may have another owner by then.
 */
export async function forgetEarlierInstallation() {
  if (hasRunBefore()) return;
  await forgetStoredSession();
  noteFirstRun();
}
