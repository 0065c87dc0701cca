import { useQueryClient } from "@tanstack/react-query";
import { usePathname } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { loadHomeAhead } from "@/server/data/home";
import type { AuthStatus } from "@/server/session/auth-status";
import { hasStoredSession } from "@/server/session/session";

/**
 * A start on the home tab asks for its data while the session is still being confirmed. They show only once it is, and
 * a session that turns out to have ended takes them with it.
 */
export function useHomeAhead(status: AuthStatus) {
  const cache = useQueryClient();
  const pathname = usePathname();
  const load = useEffectEvent(async () => {
    if (pathname === "/" && (await hasStoredSession())) await loadHomeAhead(cache);
  });
  useEffect(() => {
    // The store of the device may refuse: the session check says so.
    if (status === "checking") load().catch(() => {});
  }, [status]);
}
