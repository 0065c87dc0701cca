/*
 * Takes one answer to a review card from the version check to the stored reply. The note and its
 * schedule are changed in place, and the reply is kept under its request id for repeats.
 */
import type { z } from "zod";
import type { reviewSubmitSchema } from "../../src/study/review-contract";
import type { LearningPreferences } from "../records/learning-preferences";
import type { AnswerKind } from "../records/review";
import { type LearnerContext, refusal } from "../trpc";
import { findCard, type NoteCard, type ReviewCard, reviewOf, savedCard } from "./review-cards";
import { countsToday } from "./review-queue";
import { rateCard } from "./scheduling";

/**
 * A wordbook's word without a note counts as version 0, the number that `cardReply` sends for it
 * and that a first schedule gets, so its first answer passes.
 */
export function requireVersion(card: ReviewCard | undefined, version: number): ReviewCard {
  if (!card) throw refusal("NOT_FOUND", "There is no such card");
  const current = "note" in card ? card.schedule.version : 0;
  if (current !== version) throw refusal("CONFLICT", "The card has changed since");
  return card;
}

const answerKind = ({ note, schedule }: NoteCard): AnswerKind =>
  note.learningStatus === "new" ? "new" : schedule.dueKind === "minute" ? "step" : "review";

/** Rates a card once, however often the same answer arrives. */
export function submitReview(
  ctx: LearnerContext & { preferences: LearningPreferences },
  input: z.output<typeof reviewSubmitSchema>,
) {
  const { requestId, rating, relearn, expectedScheduleVersion, ...identity } = input;
  const { answers, replies } = reviewOf(ctx);
  // This comes before the version check: a repeat still carries the old version and would be
  // refused.
  const known = replies[requestId];
  if (known) return known;
  const card = savedCard(ctx, requireVersion(findCard(ctx, identity), expectedScheduleVersion));
  const { key, itemType, note, schedule } = card;
  if (relearn !== (note.learningStatus === "mastered"))
    throw refusal("CONFLICT", "The card has changed since");

  const now = ctx.now();
  const at = new Date(now).toISOString();
  // The kind is read before the status below turns to "learning", or no answer would count as
  // "new".
  answers.push({ card: key, at, kind: answerKind(card), rating });
  const { dueLearningDay, ...next } = rateCard(schedule.memory, rating, now, ctx.preferences.reviewTimeZone);
  const learning = { learningStatus: "learning" as const, nextReviewAt: next.nextReviewAt };
  Object.assign(note, learning, { updatedAt: at });
  // Note and schedule must get the same status and due time; otherwise `cardOfNote` would see a
  // change, raise the version again and turn a step into a "learning_day" card.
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
}
