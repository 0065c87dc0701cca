/*
 * Holds the choices of the learner questionnaire, their labels in two languages and the schemas
 * that check the answers. The option lists are the source: types, label records and enums derive
 * from them. `learningProfileSchema` joins the single checks into one record, while the two
 * functions at the end work out recommended levels and the result of a tap.
 */
import { z } from "zod";
import { type CefrLevel, cefrLevelSchema, cefrLevels } from "./cefr-levels";
import { contentInterestTagListSchema } from "./content-tags";

/** The option lists below stand in the order in which screens show them. */
export const primaryLearningGoals = [
  "work",
  "exam",
  "travel_living",
  "knowledge",
  "interest",
  "undecided",
] as const;
export type PrimaryLearningGoal = (typeof primaryLearningGoals)[number];

export const learningDifficulties = [
  "listening_pace",
  "unknown_words",
  "word_retention",
  "complex_sentences",
  "expression",
  "consistency",
  "undecided",
] as const;
export type LearningDifficulty = (typeof learningDifficulties)[number];

/**
 * A closed list: the profile accepts these minutes or null.
 */
export const dailyLearningMinutes = [5, 15, 30, 60] as const;

/**
 * Suggestions only, as far as the profile goes: it takes any whole number from zero up.
 */
export const dailyNewCardSuggestions = [10, 20, 30, 50] as const;
export const dailyReviewCardSuggestions = [0, 50, 100, 200] as const;

export type LabelPair = { zh: string; en: string };

export const learningGoalLabels: Record<PrimaryLearningGoal, LabelPair> = {
  work: { zh: "工作需要", en: "Work" },
  exam: { zh: "考试升学", en: "Exams and education" },
  travel_living: { zh: "出国生活／旅行", en: "Living abroad / travel" },
  knowledge: { zh: "获取知识", en: "Learning new things" },
  interest: { zh: "兴趣娱乐", en: "Fun and interests" },
  undecided: { zh: "暂不确定", en: "Not sure yet" },
};

export const learningDifficultyLabels: Record<LearningDifficulty, LabelPair> = {
  listening_pace: { zh: "听不清／跟不上", en: "Keeping up with speech" },
  unknown_words: { zh: "单词不认识", en: "Unfamiliar words" },
  word_retention: { zh: "单词记不住", en: "Remembering words" },
  complex_sentences: { zh: "长句看不懂", en: "Understanding long sentences" },
  expression: { zh: "理解了却说不出来", en: "Expressing myself" },
  consistency: { zh: "难以坚持", en: "Staying consistent" },
  undecided: { zh: "还不确定", en: "Not sure yet" },
};

const withoutRepeats = (list: readonly unknown[]) => new Set(list).size === list.length;

/**
 * Kept apart from the list schema below so that a record can hold difficulties without its limits
 * on count.
 */
export const learningDifficultySchema = z.enum(learningDifficulties);

/**
 * One or two different entries; "undecided" with "expression" fails although the count is right.
 */
export const learningDifficultiesSchema = z
  .array(learningDifficultySchema)
  .min(1)
  .max(2)
  .refine(withoutRepeats, "Duplicate difficulties are not allowed")
  .refine(
    (list) => list.length === 1 || !list.includes("undecided"),
    "Undecided cannot be combined with other difficulties",
  );

/**
 * With repeats refused, the upper bound is reached only by naming every level once.
 */
export const recommendedCefrLevelsSchema = z
  .array(cefrLevelSchema)
  .min(1)
  .max(cefrLevels.length)
  .refine(withoutRepeats, "Duplicate CEFR levels are not allowed.");

/** The server keeps the count in 32 bits. */
export const dailyReviewCardsSchema = z.int32().min(0);

/**
 * Parsing changes the interest tags: they come out distinct and in canonical order, and an empty
 * list is allowed.
 */
export const learningProfileSchema = z.object({
  primaryLearningGoal: z.enum(primaryLearningGoals),
  /** Null: the learner is not sure. */
  currentCefrLevel: cefrLevelSchema.nullable(),
  interestTags: contentInterestTagListSchema,
  learningDifficulties: learningDifficultiesSchema,
  /** Null: flexible. */
  dailyLearningMinutes: z.literal(dailyLearningMinutes).nullable(),
  dailyNewCards: z.int().min(0),
});

/** What is recommended to a learner who chose nothing by hand: the own level and the next one. */
export function defaultRecommendedCefrLevels(level: CefrLevel | null | undefined): CefrLevel[] {
  if (!level) return [];
  const own = cefrLevels.indexOf(level);
  // The slice stops at the end of the list, so B1 gives B1 and B2, but C2 gives only itself.
  return cefrLevels.slice(own, own + 2);
}

/** The questionnaire's tap: at most two difficulties, and "undecided" only alone. */
export function toggleLearningDifficulty(
  list: readonly LearningDifficulty[],
  tapped: LearningDifficulty,
): LearningDifficulty[] {
  // Taking off the last difficulty leaves an empty list, which `learningDifficultiesSchema`
  // refuses.
  if (list.includes(tapped)) return list.filter((id) => id !== tapped);
  if (tapped === "undecided") return [tapped];
  const others = list.filter((id) => id !== "undecided");
  // Any other choice replaces "undecided". A third difficulty is ignored, and the caller gets an
  // unchanged copy.
  return others.length < 2 ? [...others, tapped] : [...list];
}
