import { type Href, useCanDismiss, useGlobalSearchParams, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import type { AuthStatus } from "@/server/session/auth-status";

/** Leads signed-out learners to the sign-in screen and signed-in ones away from it, with no way back. */
export function useSteering(status: AuthStatus, segment: string | undefined) {
  const router = useRouter();
  const canDismiss = useCanDismiss();
  const { shareNonce } = useGlobalSearchParams();
  const pendingShareNonce = useRef<string | null>(null);

  const replaceAll = useEffectEvent((target: Href) => {
    // Replacing alone would leave the screens below, one step back: those of the former account, or a second home.
    if (canDismiss) router.dismissAll();
    // Dismissing to a screen keeps the one that is there: a sign-up may be under way in it.
    router.dismissTo(target);
  });
  useEffect(() => {
    if (status === "unauthenticated") {
      if (segment === "import" && typeof shareNonce === "string") pendingShareNonce.current = shareNonce;
      if (segment !== "login") replaceAll("/login");
    }
    if (status === "authenticated" && segment === "login") {
      const nonce = pendingShareNonce.current;
      pendingShareNonce.current = null;
      replaceAll(nonce ? { pathname: "/import", params: { shareNonce: nonce } } : "/(tabs)");
    }
  }, [status, segment, shareNonce]);
}
