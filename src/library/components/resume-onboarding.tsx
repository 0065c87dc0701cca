import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { TextLink } from "@/ui/text-link";

/** The way back into a learning setup that the learner put off. */
export function MobileResumeOnboarding() {
  const { data } = useMobileLearningPreferencesQuery();
  if (data?.onboardingStatus !== "deferred") return null;
  return <TextLink href="/onboarding" label="完善学习资料，让 Brimvex 更了解你 →" />;
}
