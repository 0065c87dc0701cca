/*
 * Supplies the learning preferences that learners start with. `newLearnerPreferences` gives the
 * untouched state before onboarding, and `settledLearner` lays finished answers over it, then the
 * changes for one learner. `seedLearningPreferences` picks between them, so that the seeded users
 * cover pending, deferred and completed onboarding.
 */
import { cefrLevels } from "../../src/model/cefr-levels";
import type { LearningPreferencesSnapshot } from "../../src/model/learning-preferences-records";
import { dailyNewCardSuggestions, defaultRecommendedCefrLevels } from "../../src/model/learning-profile";
import { defaultStudyPronunciation } from "../../src/model/pronunciation";
import type { PerUser } from "./per-user";

/** As the snapshot that the app reads; its dates travel as text. */
export type LearningPreferences = Omit<LearningPreferencesSnapshot, "onboardingCompletedAt"> & {
  onboardingCompletedAt: string | null;
};

/**
 * Builds a new object on each call and copies the two shared lists of options, so that editing one
 * learner's lists leaves the constants and the other learners alone.
 */
export const newLearnerPreferences = (): LearningPreferences => ({
  primaryLearningGoal: null,
  currentCefrLevel: null,
  interestTags: [],
  learningDifficulties: [],
  recommendedCefrLevels: [],
  recommendedCefrLevelsCustomized: false,
  dailyLearningMinutes: null,
  dailyLearningMinutesAnswered: false,
  dailyNewCards: 10,
  dailyReviewCards: 100,
  showLearningCalendar: true,
  ratingMode: "simple",
  studyPronunciation: defaultStudyPronunciation,
  reviewTimeZone: "Asia/Shanghai",
  reviewTimeZoneInitialized: false,
  timeZoneTransition: null,
  onboardingStatus: "pending",
  onboardingVersion: null,
  onboardingCompletedAt: null,
  cefrLevelOptions: [...cefrLevels],
  options: [...dailyNewCardSuggestions],
});

/**
 * Later spreads win, so `changes` must stay last. The recommended levels are worked out before
 * that, which is why they look into `changes` first: with `currentCefrLevel: "B2"` they are those
 * for B2, where a fixed "B1" would leave them at odds with the final level. A
 * `recommendedCefrLevels` in `changes` would replace the derived list.
 */
const settledLearner = (now: number, changes: Partial<LearningPreferences> = {}): LearningPreferences => ({
  ...newLearnerPreferences(),
  primaryLearningGoal: "interest",
  currentCefrLevel: "B1",
  interestTags: ["travel", "food", "story"],
  learningDifficulties: ["listening_pace"],
  recommendedCefrLevels: defaultRecommendedCefrLevels(changes.currentCefrLevel ?? "B1"),
  dailyLearningMinutes: 15,
  dailyLearningMinutesAnswered: true,
  reviewTimeZoneInitialized: true,
  onboardingStatus: "completed",
  onboardingVersion: 1,
  onboardingCompletedAt: new Date(now - 80 * 86_400_000).toISOString(),
  ...changes,
});

/**
 * `usr_deferred` differs from `usr_new` in its status alone, so putting onboarding off leaves the
 * answers empty.
 */
export function seedLearningPreferences({ now }: { now: number }): PerUser<LearningPreferences> {
  return {
    usr_learner: settledLearner(now),
    usr_second: settledLearner(now, {
      currentCefrLevel: "B2",
      primaryLearningGoal: "work",
      interestTags: ["technology", "career"],
      ratingMode: "full",
      reviewTimeZone: "Europe/Berlin",
    }),
    usr_new: newLearnerPreferences(),
    usr_deferred: { ...newLearnerPreferences(), onboardingStatus: "deferred" },
    usr_phone: settledLearner(now),
    usr_guest: settledLearner(now),
    usr_spent: settledLearner(now),
    usr_debt: settledLearner(now),
  };
}
