import { useGlobalSearchParams, usePathname, useRouter, useSegments } from "expo-router";
import { useEffect } from "react";
import { onboardingReturnTo } from "@/preferences/onboarding-return";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import type { AuthStatus } from "@/server/session/auth-status";
import { useOnboardingSession } from "@/server/session/use-onboarding-session";

const exempt = new Set(["onboarding", "cefr-levels", "login"]);

/** Sends a new learner to onboarding, with the way back to the screen that was asked for. */
export function useOnboardingRedirect(status: AuthStatus) {
  const router = useRouter();
  const segments: string[] = useSegments();
  const segment = segments[0];
  const returnTo = onboardingReturnTo(usePathname(), useGlobalSearchParams(), segments);
  const authenticated = status === "authenticated";
  const user = useOnboardingSession(authenticated).data?.user;
  const preferences = useMobileLearningPreferencesQuery(authenticated && Boolean(user));
  const pending =
    authenticated &&
    Boolean(user) &&
    user?.isAnonymous !== true &&
    preferences.data?.onboardingStatus === "pending" &&
    !exempt.has(segment ?? "");

  useEffect(() => {
    if (pending) router.replace({ pathname: "/onboarding", params: { returnTo } });
  }, [pending, returnTo, router]);
}
