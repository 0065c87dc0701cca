import { usePathname, useRootNavigationState, useRouter, useSegments } from "expo-router";
import { findFocusedRoute } from "expo-router/react-navigation";
import { useEffect, useEffectEvent } from "react";
import { onboardingReturnTo } from "@/preferences/onboarding-return";
import { useOnboardingPending } from "@/preferences/use-onboarding-pending";
import type { AuthStatus } from "@/server/session/auth-status";

// Onboarding itself leads to the credits, which reading its test texts may take.
const exempt = new Set(["onboarding", "cefr-levels", "login", "credits", "credit-plans", "credit-guide"]);

/** Sends a new learner to onboarding, with the way back to the screen that was asked for. */
export function useOnboardingRedirect(status: AuthStatus) {
  const router = useRouter();
  const segments: string[] = useSegments();
  const segment = segments[0];
  const pathname = usePathname();
  // The router's own accessors decode a parameter twice, which would turn a search for "%25" into one for "%".
  const route = findFocusedRoute(useRootNavigationState());
  const authenticated = status === "authenticated";
  const pending = useOnboardingPending(authenticated) && authenticated && !exempt.has(segment ?? "");

  const leave = useEffectEvent(() => {
    const returnTo = onboardingReturnTo(pathname, (route?.params ?? {}) as Record<string, string>, segments);
    // It may be there already, with answers, below what has just opened.
    router.dismissTo({ pathname: "/onboarding", params: { returnTo } });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a screen that opens meanwhile gives way, too
  useEffect(() => {
    if (pending) leave();
  }, [pending, pathname]);
}
