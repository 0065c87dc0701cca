/*
 * Serves the review queue, takes answers, puts cards off and sets the learner's time zone for
 * reviews. The procedures build on learnerProcedure, which adds the preferences to the context, so
 * the rules they call find them there.
 */
import { z } from "zod";
import { timeZoneSchema } from "../../src/model/time-zone";
import {
  reviewCardIdentity,
  reviewResponseSchema,
  reviewSubmitSchema,
} from "../../src/study/review-contract";
import { preferencesOf } from "../rules/own-preferences";
import { requireVersion, submitReview } from "../rules/review-answers";
import { findCard } from "../rules/review-cards";
import { queueInput, reviewQueue } from "../rules/review-queue";
import { nextDay } from "../rules/time-zones";
import { protectedProcedure, refusal, router } from "../trpc";

/**
 * The object from preferencesOf is passed on uncopied. That matters to initializeTimeZone, which
 * writes to it directly.
 */
const learnerProcedure = protectedProcedure.use(({ ctx, next }) =>
  next({ ctx: { ...ctx, preferences: preferencesOf(ctx) } }),
);

export const reviewRouter = router({
  queue: learnerProcedure
    .input(queueInput.default({ mode: "daily" }))
    .query(({ ctx, input }) => reviewQueue(ctx, input)),

  submit: learnerProcedure
    .input(reviewSubmitSchema)
    .output(reviewResponseSchema)
    .mutation(({ ctx, input }) => submitReview(ctx, input)),

  /** Puts a card off until the learner's next day. Skipping it again changes nothing. */
  skip: learnerProcedure
    .input(
      reviewCardIdentity
        .pick({ id: true, itemType: true })
        .extend({ expectedScheduleVersion: z.int().min(0) }),
    )
    .mutation(({ ctx, input }) => {
      // The client names the schedule version it has seen, and this check stands before the change
      // to the schedule.
      const card = requireVersion(findCard(ctx, input), input.expectedScheduleVersion);
      if (!("note" in card)) throw refusal("BAD_REQUEST", "Only notes can be skipped");
      // The next day is reckoned in the learner's review time zone and not in the server's.
      const { startsAt } = nextDay(ctx.preferences.reviewTimeZone, ctx.now());
      card.schedule.skippedUntil = new Date(startsAt).toISOString();
    }),

  initializeTimeZone: learnerProcedure
    .input(z.object({ timeZone: timeZoneSchema }))
    .mutation(({ ctx: { preferences }, input: { timeZone } }) => {
      // Just the first time zone sent is taken over. Later calls change nothing and return the
      // preferences as they stand.
      if (!preferences.reviewTimeZoneInitialized)
        Object.assign(preferences, { reviewTimeZone: timeZone, reviewTimeZoneInitialized: true });
      return preferences;
    }),
});
