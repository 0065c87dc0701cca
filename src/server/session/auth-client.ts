import { expoClient, storageAdapter } from "@better-auth/expo/client";
import { emailOTPClient, phoneNumberClient } from "better-auth/client/plugins";
import { createAuthClient } from "better-auth/react";
import { expirePlatformCookies, readPlatformCookie } from "@/platform/request-credentials";
import { authBaseUrl } from "../endpoints";
import { acquisitionSourceHeader, pendingAcquisitionSource } from "./acquisition-source";
import { authStorage } from "./auth-storage";

const storagePrefix = "brimvex";
const cookieKey = `${storagePrefix}_cookie`;
const sessionDataKey = `${storagePrefix}_session_data`;

const registrationClientHeader = "x-brimvex-registration-client";

let endedSessions = 0;

export const authClient = createAuthClient({
  baseURL: authBaseUrl,
  plugins: [
    emailOTPClient(),
    phoneNumberClient(),
    expoClient({ scheme: "brimvex", storage: authStorage, storagePrefix }),
  ],
  fetchOptions: {
    // The client stores the cookie and the user of each answer. One that was asked for before the session ended
    // would bring back what the sign-out has removed.
    customFetchImpl: async (url, init) => {
      const asked = endedSessions;
      const response = await fetch(url, init);
      if (asked !== endedSessions) throw new Error("The session ended before the answer came");
      return response;
    },
    onRequest({ method, headers }) {
      if (method !== "POST") return;
      headers.set(registrationClientHeader, "android");
      const source = pendingAcquisitionSource();
      if (source) headers.set(acquisitionSourceHeader, source);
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

// The client splits long values over further keys. A short value, written its way, empties those.
const clientStorage = storageAdapter(authStorage);

/** The client shows the user that it last stored until the server tells otherwise: not to the next account. */
export async function forgetSessionUser() {
  await clientStorage.setItemAsync(sessionDataKey, "{}");
  showSession(null);
}

export async function forgetStoredSession() {
  endedSessions++;
  expirePlatformCookies(/better-auth\./);
  await clientStorage.setItemAsync(cookieKey, "{}");
  await forgetSessionUser();
  await Promise.all([authStorage.deleteItem(cookieKey), authStorage.deleteItem(sessionDataKey)]);
}
