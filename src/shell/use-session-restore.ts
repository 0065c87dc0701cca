import * as Linking from "expo-linking";
import { useEffect, useState } from "react";
import { limitedSignal } from "@/platform/limited-signal";
import { acquisitionSourceParam, rememberMobileAcquisitionSource } from "@/server/session/acquisition-source";
import { type AuthStatus, getAuthStatus } from "@/server/session/auth-status";
import { getVerifiedStoredSession } from "@/server/session/session";

const restoreLimit = 12_000;

function sourceOf(url: string) {
  const query = url.split("?")[1]?.split("#")[0];
  return query === undefined ? undefined : new URLSearchParams(query).get(acquisitionSourceParam);
}

async function restoreSession(signal: AbortSignal) {
  const launchUrl = await Linking.getInitialURL().catch(() => null);
  if (signal.aborted) return;
  for (const url of [Linking.getLinkingURL(), launchUrl]) {
    const source = url ? sourceOf(url) : undefined;
    if (source !== undefined && rememberMobileAcquisitionSource(source)) break;
  }
  await getVerifiedStoredSession(signal);
}

/** Has the stored session verified at start. The session service publishes the outcome as the new status. */
export function useSessionRestore(status: AuthStatus) {
  const [attempt, setAttempt] = useState(0);
  const [failed, setFailed] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt runs the restore anew
  useEffect(() => {
    if (status !== "checking") return;
    const left = new AbortController();
    const { signal, release } = limitedSignal(restoreLimit, left.signal);
    const fail = () => {
      if (!left.signal.aborted && getAuthStatus() === "checking") setFailed(true);
    };
    // Not only by the request: the device's own store may be what keeps silent.
    signal.addEventListener("abort", fail);
    restoreSession(signal).catch(fail).finally(release);
    return () => left.abort();
  }, [status, attempt]);

  const retry = () => {
    setFailed(false);
    setAttempt((earlier) => earlier + 1);
  };
  return { failed, retry };
}
