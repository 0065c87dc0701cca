/*
 * Runs the learner's first set-up as a small state machine. takeStep checks an action against the
 * current phase, has its answers written to the preferences, the wordbook choice or the
 * assessment, and stores the phase that follows. After "mode" the path splits: one way asks for
 * vocabulary, a book and a rated reading text before its result, the other goes straight to a
 * level chosen by hand; both end in "complete". The records are changed in place, so the caller
 * has to pass the live ones.
 */
import { z } from "zod";
import { cefrLevelSchema } from "../../src/model/cefr-levels";
import {
  dailyReviewCardsSchema,
  defaultRecommendedCefrLevels,
  learningProfileSchema,
  recommendedCefrLevelsSchema,
} from "../../src/model/learning-profile";
import { wordbookKeySchema } from "../../src/model/wordbooks";
import type { LearningPreferences } from "../records/learning-preferences";
import type { Onboarding, OnboardingPhase } from "../records/onboarding";
import { type LearnerContext, refusal } from "../trpc";
import { masterEstimatedWords, passageOf, readingResult } from "./placement";
import { wordbookWords } from "./wordbook-words";

/**
 * Taken from the profile's own schema, so that the limits of these answers are set in one place.
 */
const { primaryLearningGoal, interestTags, learningDifficulties, dailyLearningMinutes, dailyNewCards } =
  learningProfileSchema.shape;
/** Null: none for now. Absent: as before. */
const wordbookKey = wordbookKeySchema.nullable();

export const onboardingAction = z.discriminatedUnion("type", [
  z.object({ type: z.literal("interests"), primaryLearningGoal, interestTags, learningDifficulties }),
  z.object({
    type: z.literal("time"),
    dailyLearningMinutes,
    dailyNewCards,
    dailyReviewCards: dailyReviewCardsSchema,
  }),
  z.object({ type: z.literal("mode"), mode: z.enum(["assessment", "manual"]) }),
  z.object({ type: z.literal("vocabulary"), level: cefrLevelSchema, band: z.literal([1, 2, 3]) }),
  z.object({
    type: z.literal("assessment-book"),
    wordbookKey: wordbookKey.optional(),
    consent: z.boolean(),
  }),
  z.object({
    type: z.literal("reading"),
    passageId: z.string(),
    rating: z.enum(["understood", "not-understood"]),
  }),
  z.object({ type: z.literal("view-result") }),
  z.object({ type: z.literal("retake-reading") }),
  z.object({ type: z.literal("result-book"), wordbookKey }),
  z.object({ type: z.literal("result-mastery"), consent: z.boolean() }),
  z.object({ type: z.literal("finish") }),
  z.object({
    type: z.literal("manual-finish"),
    currentCefrLevel: cefrLevelSchema.nullable(),
    recommendedCefrLevels: recommendedCefrLevelsSchema.nullable(),
    wordbookKey: wordbookKey.optional(),
  }),
  z.object({ type: z.literal("restart") }),
]);
type Action = z.infer<typeof onboardingAction>;

/**
 * The actions that each phase takes. "mode" is listed in four phases, so the learner can switch
 * between the two ways until the reading begins. The record type demands an entry for each phase,
 * so a new one can't be forgotten here.
 */
const answersOf: Record<OnboardingPhase, Action["type"][]> = {
  interests: ["interests"],
  time: ["time"],
  mode: ["mode"],
  vocabulary: ["vocabulary", "mode"],
  "assessment-book": ["assessment-book", "mode"],
  reading: ["reading"],
  "reading-result": ["view-result", "retake-reading"],
  result: ["result-book", "result-mastery", "finish", "retake-reading"],
  "manual-level": ["manual-finish", "mode"],
  complete: ["restart"],
};

type Learner = { context: LearnerContext; preferences: LearningPreferences };

function chooseWordbook({ world, user }: LearnerContext, key: z.infer<typeof wordbookKey> | undefined) {
  if (key === undefined) return;
  // The result isn't used. The call stands before the assignment, so if it throws for a key, the
  // earlier choice stays.
  if (key) wordbookWords(key);
  world.wordbookChoices[user.id] = key;
}

function complete({ context, preferences }: Learner): OnboardingPhase {
  Object.assign(preferences, {
    onboardingStatus: "completed",
    onboardingVersion: 1,
    onboardingCompletedAt: new Date(context.now()).toISOString(),
  });
  return "complete";
}

/** Takes the answer into the learner's records at once, so that breaking off loses nothing. Gives the next phase. */
function accept(learner: Learner, onboarding: Onboarding, action: Action): OnboardingPhase {
  const { context, preferences } = learner;
  const { assessment } = onboarding;
  switch (action.type) {
    case "interests": {
      // The type only names the action; it is cut off because Object.assign would copy it into the
      // preferences.
      const { type: _, ...answers } = action;
      Object.assign(preferences, answers);
      return "time";
    }
    case "time": {
      const { type: _, ...answers } = action;
      Object.assign(preferences, answers, { dailyLearningMinutesAnswered: true });
      return "mode";
    }
    case "mode":
      return action.mode === "manual" ? "manual-level" : "vocabulary";
    case "vocabulary": {
      const { level, band } = action;
      // A fresh object drops the consent, book and reading level of an earlier round. The current
      // level starts as the vocabulary level, and the reading may lower it.
      onboarding.assessment = { vocabularyLevel: level, vocabularyBand: band, currentLevel: level };
      return "assessment-book";
    }
    case "assessment-book":
      chooseWordbook(context, action.wordbookKey);
      Object.assign(assessment, { consent: action.consent, selectedWordbookKey: action.wordbookKey });
      return "reading";
    case "reading": {
      // Has to run before passagesRead goes up, since passageOf picks the text by that count. A
      // rating for another text is refused before anything is written.
      if (action.passageId !== passageOf(onboarding).id)
        throw refusal("BAD_REQUEST", "This is not the text that was shown");
      // With vocabulary level B1, a text not understood gives reading level and current level A2.
      // At A1 there is no lower level, so the reading level is undefined and the current level
      // stays A1. The vocabulary level is untouched, so a retake has the same difficulty.
      Object.assign(assessment, readingResult(assessment, action.rating === "understood"));
      // passageOf goes by whether this count is even or odd, so a retake shows the other of two
      // texts: after "b1-1" comes "b1-2", then "b1-1" again.
      onboarding.passagesRead += 1;
      const currentCefrLevel = assessment.currentLevel ?? null;
      Object.assign(preferences, {
        currentCefrLevel,
        recommendedCefrLevels: defaultRecommendedCefrLevels(currentCefrLevel),
        recommendedCefrLevelsCustomized: false,
      });
      return "reading-result";
    }
    case "view-result":
      return "result";
    case "retake-reading":
      return "reading";
    case "result-book":
      chooseWordbook(context, action.wordbookKey);
      assessment.selectedWordbookKey = action.wordbookKey;
      return "result";
    case "result-mastery":
      assessment.consent = action.consent;
      return "result";
    case "finish":
      // The words added as mastered follow from the vocabulary level and band, not from the
      // reading. Words that the learner has already saved are left out, so their status stays.
      if (assessment.consent) masterEstimatedWords(context, assessment);
      return complete(learner);
    case "manual-finish": {
      const { currentCefrLevel } = action;
      // The app names the levels that it shows, chosen by hand or not.
      const chosen = action.recommendedCefrLevels && [...action.recommendedCefrLevels].sort();
      chooseWordbook(context, action.wordbookKey);
      const automatic = defaultRecommendedCefrLevels(currentCefrLevel);
      Object.assign(preferences, {
        currentCefrLevel,
        recommendedCefrLevels: chosen ?? automatic,
        recommendedCefrLevelsCustomized: chosen !== undefined && String(chosen) !== String(automatic),
      });
      return complete(learner);
    }
    // passagesRead is not reset, so the two texts of a level go on taking turns in the next round.
    case "restart":
      // The learner stays "completed": one who breaks off now isn't locked in.
      onboarding.assessment = {};
      return "interests";
  }
}

/**
 * The phase is set only once accept has returned, so a refusal leaves phase and revision as they
 * were. The revision goes up with each accepted step, even when the phase stays the same, as after
 * "result-book".
 */
export function takeStep(learner: Learner, onboarding: Onboarding, action: Action) {
  if (!answersOf[onboarding.phase].includes(action.type))
    throw refusal("BAD_REQUEST", `"${action.type}" answers nothing in "${onboarding.phase}"`);
  onboarding.phase = accept(learner, onboarding, action);
  onboarding.revision += 1;
}
