/*
 * Runs the two profile steps, one about goals and interests and one about time, on a shared set of
 * local answers. Each render tries to build the step's action from those answers; as long as that
 * gives undefined the button stays disabled. Pressing it sends the finished action. The number of
 * review cards is kept apart from the other answers, as the text of its input.
 */
import { useState } from "react";
import { cardCount } from "@/model/card-count";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import {
  dailyReviewCardSuggestions,
  dailyReviewCardsSchema,
  learningDifficultiesSchema,
} from "@/model/learning-profile";
import { CardCountInput } from "../../card-count-input";
import type { OnboardingAction } from "../queries";
import { ProfileAction, Question } from "./choices";
import { MobileProfileQuestions, type ProfileAnswers } from "./profile-questions";

type ProfileStepProps = {
  phase: "interests" | "time";
  /**
   * Read at mount only; a later value doesn't replace what the learner has entered.
   */
  initial: ProfileAnswers;
  options: LearningPreferencesSnapshot;
  busy: boolean;
  send: (action: OnboardingAction) => void;
};

/** The action of a step whose questions are all answered. */
function actionOf(phase: "interests" | "time", answers: ProfileAnswers, reviews: string) {
  if (phase === "interests") {
    // Interests may be left out and are then sent as an empty list. The goal and a valid set of
    // difficulties are required.
    const { primaryLearningGoal, interestTags = [] } = answers;
    const difficulties = learningDifficultiesSchema.safeParse(answers.learningDifficulties);
    if (!primaryLearningGoal || !difficulties.success) return undefined;
    return {
      type: phase,
      primaryLearningGoal,
      interestTags,
      learningDifficulties: difficulties.data,
    } satisfies OnboardingAction;
  }
  const { dailyLearningMinutes, dailyNewCards } = answers;
  // The typed text becomes a count first and is then checked by the schema, so an entry the schema
  // refuses blocks the step instead of being sent.
  const dailyReviewCards = dailyReviewCardsSchema.safeParse(cardCount(reviews));
  // Compared with undefined on purpose: null minutes means flexible and must pass, which a test
  // for falsiness would refuse.
  if (dailyLearningMinutes === undefined || dailyNewCards === undefined || !dailyReviewCards.success)
    return undefined;
  return {
    type: phase,
    dailyLearningMinutes,
    dailyNewCards,
    dailyReviewCards: dailyReviewCards.data,
  } satisfies OnboardingAction;
}

/** What the learner wants, and how much time there is for it. */
export function ProfileStep({ phase, initial, options, busy, send }: ProfileStepProps) {
  // Questions report changed fields alone, so they are merged over the previous answers. The
  // updater form keeps both changes if two arrive before a render.
  const [answers, setAnswers] = useState(initial);
  // Kept as text so that the input can hold an unfinished entry.
  const [reviews, setReviews] = useState(String(options.dailyReviewCards));
  const action = actionOf(phase, answers, reviews);
  return (
    <>
      <MobileProfileQuestions
        step={phase}
        draft={answers}
        change={(changes) => setAnswers((before) => ({ ...before, ...changes }))}
        cefrOptions={options.cefrLevelOptions}
        wordOptions={options.options}
        disabled={busy}
      />
      {phase === "time" && (
        <Question title="每日复习卡片">
          <CardCountInput
            label="每日复习卡片"
            presets={dailyReviewCardSuggestions}
            value={reviews}
            disabled={busy}
            onChange={setReviews}
          />
        </Question>
      )}
      <ProfileAction disabled={busy || !action} onPress={() => action && send(action)}>
        {busy ? "正在保存…" : "继续"}
      </ProfileAction>
    </>
  );
}
