import { z } from "zod";
import type { LearningPreferencesSnapshot } from "./learning-preferences-records";
import {
  type LearningDifficulty,
  learningDifficultiesSchema,
  learningDifficultySchema,
  learningProfileSchema,
} from "./learning-profile";

export const onboardingVersion = 1;

/** Every key of a stored onboarding draft begins with this, whatever its version and account. */
export const onboardingDraftPrefix = "brimvex:onboarding:";

export const onboardingDraftKey = (userId: string) =>
  `${onboardingDraftPrefix}v${onboardingVersion}:${userId}`;

/** The answers of an unfinished questionnaire. */
export const onboardingDraftSchema = learningProfileSchema.partial().extend({
  learningDifficulties: z.array(learningDifficultySchema).max(2).optional(),
  wordbookKey: z.string().min(1).nullish(),
  step: z.literal([0, 1, 2]).default(0),
});
export type OnboardingDraft = z.infer<typeof onboardingDraftSchema>;

/** Older servers accepted longer lists than the questionnaire can show. */
function shownDifficulties(list: LearningDifficulty[]) {
  if (list.length === 0) return undefined;
  const distinct = [...new Set(list)];
  const decided = distinct.filter((id) => id !== "undecided");
  return (decided.length > 0 ? decided : distinct).slice(0, 2);
}

/** The saved answers as the questionnaire starts with them; a question not answered yet stays absent. */
export const draftFromLearningPreferences = (snapshot: LearningPreferencesSnapshot): OnboardingDraft =>
  onboardingDraftSchema.parse({
    step: 0,
    primaryLearningGoal: snapshot.primaryLearningGoal ?? undefined,
    currentCefrLevel:
      snapshot.currentCefrLevel ?? (snapshot.onboardingStatus === "completed" ? null : undefined),
    interestTags: snapshot.interestTags,
    dailyNewCards: snapshot.dailyNewCards,
    learningDifficulties: shownDifficulties(snapshot.learningDifficulties),
    dailyLearningMinutes: snapshot.dailyLearningMinutesAnswered ? snapshot.dailyLearningMinutes : undefined,
  });

export function isOnboardingStepComplete(draft: OnboardingDraft, step: number) {
  if (step === 0) return Boolean(draft.primaryLearningGoal) && draft.currentCefrLevel !== undefined;
  if (step === 1) return learningDifficultiesSchema.safeParse(draft.learningDifficulties).success;
  return learningProfileSchema.safeParse(draft).success;
}
