import * as Linking from "expo-linking";
import { withinLimit } from "@/platform/signals";
import { queryClient } from "@/server/cache/query-client";
import { loadHomeAhead } from "@/server/data/home";
import { acquisitionSourceParam, rememberMobileAcquisitionSource } from "@/server/session/acquisition-source";
import {
  forgetEarlierInstallation,
  getVerifiedStoredSession,
  hasStoredSession,
} from "@/server/session/session";

const restoreLimit = 12_000;

function sourceOf(url: string) {
  const query = url.split("?")[1]?.split("#")[0];
  return query === undefined ? undefined : new URLSearchParams(query).get(acquisitionSourceParam);
}

/** Whether the app starts on its first tab: by its icon, or by the bare address in a browser. */
const opensHome = (launchUrl: string | null) =>
  !launchUrl || /^https?:\/\/[^/?#]+\/?([?#]|$)/.test(launchUrl);

async function restoreSession(signal: AbortSignal) {
  await forgetEarlierInstallation();
  const launchUrl = await Linking.getInitialURL().catch(() => null);
  if (signal.aborted) return;
  for (const url of [Linking.getLinkingURL(), launchUrl]) {
    const source = url ? sourceOf(url) : undefined;
    if (source !== undefined && rememberMobileAcquisitionSource(source)) break;
  }
  // A moment later, so that the session is asked for first.
  if (opensHome(launchUrl)) setTimeout(() => void askForHome().catch(() => {}));
  await getVerifiedStoredSession(signal);
}

/** Home's data show only once the session is confirmed; one that turns out to have ended takes them with it. */
async function askForHome() {
  if (await hasStoredSession()) await loadHomeAhead(queryClient);
}

/** One attempt to have the stored session verified. The session service publishes the outcome as the new status. */
type SessionRestore = {
  /** Rejects when the attempt failed, took too long or was left. */
  ended: Promise<void>;
  leave: () => void;
};

function beginSessionRestore(): SessionRestore {
  const left = new AbortController();
  const ended = withinLimit(restoreLimit, restoreSession, left.signal);
  // A failure may come before the gate listens, and would then count as unhandled.
  ended.catch(() => {});
  return { ended, leave: () => left.abort() };
}

let first: SessionRestore | undefined;

/** Has the server asked while the app still builds its first view. */
export function restoreSessionAhead() {
  first = beginSessionRestore();
}

/** The attempt that began ahead, for the first who asks; after that a new one. */
export function takeSessionRestore() {
  const restore = first ?? beginSessionRestore();
  first = undefined;
  return restore;
}
