import { z } from "zod";
import { cefrLevelSchema, cefrLevels } from "./cefr-levels";
import {
  dailyNewCardSuggestions,
  dailyReviewCardsSchema,
  learningDifficultySchema,
  learningProfileSchema,
  recommendedCefrLevelsSchema,
} from "./learning-profile";
import { defaultStudyPronunciation, studyPronunciationSchema } from "./pronunciation";
import { timeZoneSchema } from "./time-zone";

const ratingModeSchema = z.enum(["simple", "full"]);

/** The learning preferences of an account as the server keeps them. */
export const learningPreferencesSnapshotSchema = learningProfileSchema.extend({
  /** Null: not answered yet. */
  primaryLearningGoal: learningProfileSchema.shape.primaryLearningGoal.nullable(),
  learningDifficulties: z.array(learningDifficultySchema),
  recommendedCefrLevels: z.array(cefrLevelSchema).default([]),
  /** True once the learner chose the recommended levels by hand. */
  recommendedCefrLevelsCustomized: z.boolean().default(false),
  /** Tells the flexible choice, which is null minutes too, from a question not asked yet. */
  dailyLearningMinutesAnswered: z.boolean(),
  showLearningCalendar: z.boolean(),
  dailyReviewCards: dailyReviewCardsSchema,
  ratingMode: ratingModeSchema,
  studyPronunciation: studyPronunciationSchema.default(defaultStudyPronunciation),
  reviewTimeZone: timeZoneSchema,
  reviewTimeZoneInitialized: z.boolean(),
  timeZoneTransition: z
    .object({
      timeZone: timeZoneSchema,
      effectiveAt: z.string(),
      resetAt: z.string(),
      periodKey: z.string(),
    })
    .nullable(),
  onboardingStatus: z.enum(["pending", "deferred", "completed"]).nullable(),
  onboardingVersion: z.number().nullable(),
  onboardingCompletedAt: z.coerce.date().nullable(),
  /** The levels and daily new-card counts that the questionnaire offers. */
  cefrLevelOptions: z.array(cefrLevelSchema),
  options: z.array(z.literal(dailyNewCardSuggestions)),
});
export type LearningPreferencesSnapshot = z.infer<typeof learningPreferencesSnapshotSchema>;

/** A change names only the fields that it changes; null is a value. */
export const learningPreferencesUpdateSchema = learningProfileSchema
  .extend({
    /** Null: back to automatic recommendations. */
    recommendedCefrLevels: recommendedCefrLevelsSchema
      .transform((levels) => cefrLevels.filter((level) => levels.includes(level)))
      .nullable(),
    showLearningCalendar: z.boolean(),
    dailyReviewCards: dailyReviewCardsSchema,
    ratingMode: ratingModeSchema,
    studyPronunciation: studyPronunciationSchema,
    reviewTimeZone: timeZoneSchema,
  })
  .partial()
  .refine(
    (update) => Object.values(update).some((value) => value !== undefined),
    "At least one learning preference is required.",
  );
export type LearningPreferencesUpdate = z.input<typeof learningPreferencesUpdateSchema>;
