import { z } from "zod";
import { timeZoneSchema } from "../../src/model/time-zone";
import {
  reviewCardIdentity,
  reviewResponseSchema,
  reviewSubmitSchema,
} from "../../src/study/review-contract";
import type { AnswerKind } from "../records/review";
import { findCard, type NoteCard, type ReviewCard, reviewOf, savedCard } from "../rules/review-cards";
import { countsToday, queueInput, reviewQueue } from "../rules/review-queue";
import { rateCard } from "../rules/scheduling";
import { nextDay } from "../rules/time-zones";
import { protectedProcedure, refusal, router } from "../trpc";
import { preferencesOf } from "./wordbooks";

const learnerProcedure = protectedProcedure.use(({ ctx, next }) =>
  next({ ctx: { ...ctx, preferences: preferencesOf(ctx) } }),
);

function requireVersion(card: ReviewCard | undefined, version: number): ReviewCard {
  if (!card) throw refusal("NOT_FOUND", "There is no such card");
  const current = "note" in card ? card.schedule.version : 0;
  if (current !== version) throw refusal("CONFLICT", "The card has changed since");
  return card;
}

const answerKind = ({ note, schedule }: NoteCard): AnswerKind =>
  note.learningStatus === "new" ? "new" : schedule.dueKind === "minute" ? "step" : "review";

export const reviewRouter = router({
  queue: learnerProcedure
    .input(queueInput.default({ mode: "daily" }))
    .query(({ ctx, input }) => reviewQueue(ctx, input)),

  submit: learnerProcedure
    .input(reviewSubmitSchema)
    .output(reviewResponseSchema)
    .mutation(({ ctx, input: { requestId, rating, relearn, expectedScheduleVersion, ...identity } }) => {
      const { answers, replies } = reviewOf(ctx);
      const known = replies[requestId];
      if (known) return known;
      const card = savedCard(ctx, requireVersion(findCard(ctx, identity), expectedScheduleVersion));
      const { key, itemType, note, schedule } = card;
      if (relearn !== (note.learningStatus === "mastered"))
        throw refusal("CONFLICT", "The card has changed since");

      const now = ctx.now();
      const at = new Date(now).toISOString();
      answers.push({ card: key, at, kind: answerKind(card), rating });
      const { dueLearningDay, ...next } = rateCard(
        schedule.memory,
        rating,
        now,
        ctx.preferences.reviewTimeZone,
      );
      const learning = { learningStatus: "learning" as const, nextReviewAt: next.nextReviewAt };
      Object.assign(note, learning, { updatedAt: at });
      Object.assign(schedule, next, learning, { version: schedule.version + 1 });
      const reply = {
        id: note.id,
        itemType,
        ...learning,
        scheduleVersion: schedule.version,
        rating,
        dueKind: next.dueKind,
        dueLearningDay,
        fsrsState: next.memory?.fsrsState ?? 1,
        ...countsToday(ctx),
      };
      replies[requestId] = reply;
      return reply;
    }),

  /** Puts a card off until the learner's next day. Skipping it again changes nothing. */
  skip: learnerProcedure
    .input(
      reviewCardIdentity
        .pick({ id: true, itemType: true })
        .extend({ expectedScheduleVersion: z.int().min(0) }),
    )
    .mutation(({ ctx, input }) => {
      const card = requireVersion(findCard(ctx, input), input.expectedScheduleVersion);
      if (!("note" in card)) throw refusal("BAD_REQUEST", "Only notes can be skipped");
      const { startsAt } = nextDay(ctx.preferences.reviewTimeZone, ctx.now());
      card.schedule.skippedUntil = new Date(startsAt).toISOString();
    }),

  initializeTimeZone: learnerProcedure
    .input(z.object({ timeZone: timeZoneSchema }))
    .mutation(({ ctx: { preferences }, input: { timeZone } }) => {
      if (!preferences.reviewTimeZoneInitialized)
        Object.assign(preferences, { reviewTimeZone: timeZone, reviewTimeZoneInitialized: true });
      return preferences;
    }),
});
