import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** The way back into a learning setup that the learner put off. */
export function MobileResumeOnboarding() {
  const { colors } = useThemeColors();
  const { data } = useMobileLearningPreferencesQuery();
  if (data?.onboardingStatus !== "deferred") return null;
  return (
    <PressableLink href="/onboarding">
      <Text className="text-sm font-semibold" style={{ color: colors.primary }}>
        完善学习资料，让 Brimvex 更了解你 →
      </Text>
    </PressableLink>
  );
}
