import { incomingShares } from "@/platform/incoming-shares";

// The segment under which the share-receiving module opens the app on both systems.
const shareIntent = /^(?:brimvex:\/\/|\/)?expo-sharing(?:[/?#]|$)/i;

// A sign-in that returns from the system browser carries the session cookie in its link, and Android also hands
// that link to the router. It must reach neither route parameters nor anything that prints them.
const sessionCookies = /([?&])(?:cookie=[^&#]*(?:&|(?=#|$)))+/gi;

function hasShare() {
  try {
    return incomingShares.pending().length > 0;
  } catch {
    // Android could not unpack it. The import screen says so.
    return true;
  }
}

/** Decides which path the router opens for a link, launch or share that the system hands the app. */
export function redirectSystemPath({ path, initial }: { path: string; initial?: boolean }) {
  // Android wakes an app that it had ended and hands it a share before anyone listens: the address says nothing of it.
  const shareWaits = initial && hasShare();
  // The nonce tells one share from the next; the import screen reads the shared content from the system itself.
  if (shareWaits || shareIntent.test(path)) return `/import?shareNonce=${Date.now()}`;
  return path.replace(sessionCookies, (found, before: string) => (found.endsWith("&") ? before : ""));
}
