import { useEffect } from "react";
import { subscribeAppActive } from "@/platform/app-state";
import { subscribeOnline } from "@/platform/network-state";
import { withinLimit } from "@/platform/signals";
import {
  type AuthStatus,
  sessionGeneration,
  subscribeSessionRevalidation,
} from "@/server/session/auth-status";
import { getVerifiedStoredSession } from "@/server/session/session";
import { subscribeServerAnswer } from "@/server/transport/server-silence";

const revalidationLimit = 12_000;

/**
 * Asks the server again whether the session holds: after a refused call, on return to the app, back online, and when
 * the server answers again after a silence.
 */
export function useSessionRevalidation(status: AuthStatus) {
  useEffect(() => {
    if (status !== "authenticated") return;
    const generation = sessionGeneration();
    const left = new AbortController();
    let running = false;
    const revalidate = async () => {
      if (running || generation !== sessionGeneration()) return;
      running = true;
      const ask = (signal: AbortSignal) => getVerifiedStoredSession(signal, true);
      // Only a definite answer changes the status, and the session service publishes that itself.
      await withinLimit(revalidationLimit, ask, left.signal).catch(() => {});
      running = false;
    };
    const subscriptions = [
      subscribeSessionRevalidation(() => void revalidate()),
      subscribeAppActive((active) => active && void revalidate()),
      subscribeOnline((online) => online && void revalidate()),
      subscribeServerAnswer(() => void revalidate()),
    ];
    return () => {
      left.abort();
      for (const end of subscriptions) end();
    };
  }, [status]);
}
