/*
 * Reads the account behind the session through React Query, under a key that the session service
 * also holds, so that components using the hook share one cached answer.
 */
import { queryOptions, useQuery } from "@tanstack/react-query";
import { onboardingSessionKey } from "../cache/query-keys";
import { authClient } from "./auth-client";

type OnboardingSession = { user: { id: string; isAnonymous?: boolean | null } };

async function readOnboardingSession(): Promise<OnboardingSession | null> {
  const { data, error } = await authClient.getSession();
  // The client hands a failure back as a value; unthrown, it would pass for a null account.
  if (error) throw new Error("Unable to load the current account");
  return data;
}

const onboardingSessionQuery = queryOptions({
  queryKey: onboardingSessionKey,
  queryFn: readOnboardingSession,
});

/** The signed-in account as the learning preferences see it. */
export const useOnboardingSession = (enabled = true) => useQuery({ ...onboardingSessionQuery, enabled });
