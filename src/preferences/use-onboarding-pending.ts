import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { useOnboardingSession } from "@/server/session/use-onboarding-session";
import { isServerSilent } from "@/server/transport/server-silence";

/** Whether the learning setup comes before every other screen; undefined until that is known. */
export function useOnboardingPending(signedIn: boolean) {
  const session = useOnboardingSession(signedIn);
  const user = session.data?.user;
  const preferences = useMobileLearningPreferencesQuery(signedIn && user !== undefined);
  // After a silent start the answer may take half a minute, and nobody is sent to the setup meanwhile.
  if (session.isPending || (user && preferences.isPending)) return isServerSilent() ? false : undefined;
  return user?.isAnonymous !== true && preferences.data?.onboardingStatus === "pending";
}
