import { useQuery } from "@tanstack/react-query";
import { authClient } from "./auth-client";

/** Names the current session, whoever holds it: the session service removes it at every change of account. */
export const onboardingSessionKey = ["mobile", "onboarding-session"];

type OnboardingSession = { user: { id: string; isAnonymous?: boolean | null } };

async function readOnboardingSession(): Promise<OnboardingSession | null> {
  const { data, error } = await authClient.getSession();
  if (error) throw new Error("Unable to load the current account");
  return data;
}

/** The signed-in account as the learning preferences see it. */
export const useOnboardingSession = (enabled = true) =>
  useQuery({ queryKey: onboardingSessionKey, queryFn: readOnboardingSession, enabled });
