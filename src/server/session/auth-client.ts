import { expoClient, storageAdapter } from "@better-auth/expo/client";
import { emailOTPClient, phoneNumberClient } from "better-auth/client/plugins";
import { createAuthClient } from "better-auth/react";
import { expirePlatformCookies, readPlatformCookie } from "@/platform/request-credentials";
import { withinLimit } from "@/platform/signals";
import { authBaseUrl } from "../transport/endpoints";
import { noteServerAnswer } from "../transport/server-silence";
import { acquisitionSourceHeader, pendingAcquisitionSource } from "./acquisition-source";
import { authStorage } from "./auth-storage";
import { readSessionReply, refusesSession } from "./session-reply";

const storagePrefix = "brimvex";
const cookieKey = `${storagePrefix}_cookie`;
const sessionDataKey = `${storagePrefix}_session_data`;

const registrationClientHeader = "x-brimvex-registration-client";

/** Phones themselves would wait for ever for a server that keeps silent, and the form that asks stays locked meanwhile. */
const answerLimitMs = 30_000;

// Grows whenever the stored session ends or is about to give way to another one.
let sessionChanges = 0;
const askedAfter = new WeakMap<object, number>();

const isSessionRead = (request: { url: string | URL }) =>
  new URL(request.url, authBaseUrl).pathname.endsWith("/get-session");

export const authClient = createAuthClient({
  baseURL: authBaseUrl,
  plugins: [
    emailOTPClient(),
    phoneNumberClient(),
    expoClient({ scheme: "brimvex", storage: authStorage, storagePrefix }),
  ],
  fetchOptions: {
    customFetchImpl: (url, options) =>
      withinLimit(answerLimitMs, (signal) => fetch(url, { ...options, signal }), options?.signal),
    // The client's own parser takes any text for an answer, also none: a hotel's page would pass for "code sent".
    jsonParser: JSON.parse,
    onRequest(request) {
      askedAfter.set(request, sessionChanges);
      if (request.method !== "POST") return;
      request.headers.set(registrationClientHeader, "android");
      const source = pendingAcquisitionSource();
      if (source) request.headers.set(acquisitionSourceHeader, source);
    },
    // The client goes on to store the cookie and the user of the answer. Those of an earlier session would bring back
    // what a sign-out has removed, or slip under the next account.
    onSuccess({ request, data }) {
      if (askedAfter.get(request) !== sessionChanges)
        throw new Error("The session ended before the answer came");
      if (!isSessionRead(request)) return;
      readSessionReply(data);
      noteServerAnswer();
    },
    // The client takes every 401 for the end of the session, even another server's.
    onError({ request, error }) {
      if (isSessionRead(request) && error.status === 401 && !refusesSession(error))
        throw new Error("The sign-in service did not answer itself");
    },
  },
});

export type ClientSession = typeof authClient.$Infer.Session;

export const readStoredCookie = async () => readPlatformCookie() ?? authClient.getCookie();

/** Changes whom `authClient.useSession` reports. The client itself notices neither a plain read nor a removal. */
export function showSession(data: ClientSession | null) {
  const { session } = authClient.$store.atoms;
  session?.set({ ...session.value, data, error: null, isPending: false });
}

/** The reply to a sign-in names the learner already: nothing has to wait for a session read, which may be lost. */
export const showSignedInUser = (user: object) => showSession({ user } as ClientSession);

// The client splits long values over further keys. A short value, written its way, empties those.
const clientStorage = storageAdapter(authStorage);

/** The client shows the user that it last stored until the server tells otherwise: not to the next account. */
export async function forgetSessionUser() {
  sessionChanges++;
  await clientStorage.setItemAsync(sessionDataKey, "{}");
  showSession(null);
}

export async function forgetStoredSession() {
  expirePlatformCookies(/better-auth\./);
  await forgetSessionUser();
  await clientStorage.setItemAsync(cookieKey, "{}");
  await Promise.all([authStorage.deleteItem(cookieKey), authStorage.deleteItem(sessionDataKey)]);
}
