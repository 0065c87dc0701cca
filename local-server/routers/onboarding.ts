/*
 * Leads the learner through the learning setup. The stored state comes from onboardingOf, is moved
 * on by takeStep and is turned into a reply by progressReply. Calls that depend on a certain state
 * pass atRevision first, which compares the client's revision with the stored one.
 */
import { z } from "zod";
import { newOnboarding } from "../records/onboarding";
import { recordsOf } from "../records/per-user";
import { onboardingAction, takeStep } from "../rules/onboarding-steps";
import { preferencesOf } from "../rules/own-preferences";
import { estimatedWords, passageOf, recommendedWordbook, wordsToMark } from "../rules/placement";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

/**
 * A new record is made when the learner has none yet, and it starts out differently if their
 * preferences already call the setup completed.
 */
const onboardingOf = (context: LearnerContext) =>
  recordsOf(context.world.onboarding, context.user.id, () =>
    newOnboarding(preferencesOf(context).onboardingStatus === "completed"),
  );

function progressReply(context: LearnerContext) {
  const onboarding = onboardingOf(context);
  const { revision, phase, assessment } = onboarding;
  // The level from the assessment counts first; the one in the preferences fills in while there is
  // none.
  const level = assessment.currentLevel ?? preferencesOf(context).currentCefrLevel;
  return {
    revision,
    state: {
      phase,
      assessment: { ...assessment, estimatedMastered: estimatedWords(context, assessment).length },
    },
    passage: phase === "reading" ? passageOf(onboarding) : undefined,
    recommendedWordbookKey: recommendedWordbook(level, assessment),
  };
}

/** An answer holds only for the state on which it was given. */
const atRevision = protectedProcedure
  .input(z.object({ revision: z.int().min(0) }))
  .use(({ ctx, input, next }) => {
    // If the client answers on revision 4 while another tab has moved the setup to 5, the call
    // ends here and the step is not taken.
    if (onboardingOf(ctx).revision !== input.revision)
      throw refusal("CONFLICT", "The learning setup has moved on");
    return next();
  });

export const onboardingRouter = router({
  progress: protectedProcedure.query(({ ctx }) => progressReply(ctx)),

  advance: atRevision.input(z.object({ action: onboardingAction })).mutation(({ ctx, input }) => {
    // The result of takeStep is not used: the reply reads the stored state again, and so carries
    // the revision that the next answer must name.
    takeStep({ context: ctx, preferences: preferencesOf(ctx) }, onboardingOf(ctx), input.action);
    return progressReply(ctx);
  }),

  readingHighlights: atRevision
    .input(z.object({ words: z.array(z.string()).max(200) }))
    .query(({ ctx, input }) =>
      wordsToMark(ctx, input.words, onboardingOf(ctx).assessment.vocabularyLevel ?? "A1"),
    ),
});
