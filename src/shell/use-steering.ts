import { useGlobalSearchParams, useRouter } from "expo-router";
import { useEffect, useRef } from "react";
import type { AuthStatus } from "@/server/session/auth-status";

/** Leads signed-out learners to the sign-in screen and signed-in ones away from it, with no way back. */
export function useSteering(status: AuthStatus, segment: string | undefined) {
  const router = useRouter();
  const { shareNonce } = useGlobalSearchParams();
  const pendingShareNonce = useRef<string | null>(null);

  useEffect(() => {
    if (status === "checking") return;
    if (status === "unauthenticated") {
      if (segment === "import" && typeof shareNonce === "string") pendingShareNonce.current = shareNonce;
      if (segment === "login") return;
      // Replacing alone would leave the former account's screens below the sign-in screen, one step back.
      if (router.canDismiss()) router.dismissAll();
      router.replace("/login");
      return;
    }
    if (segment !== "login") return;
    const nonce = pendingShareNonce.current;
    pendingShareNonce.current = null;
    router.replace(nonce ? { pathname: "/import", params: { shareNonce: nonce } } : "/(tabs)");
  }, [status, segment, shareNonce, router]);
}
