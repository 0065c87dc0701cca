import type { LearningStatus } from "../../src/model/learning-status";
import type { FsrsData, FsrsRating, ReviewResponse } from "../../src/study/review-contract";
import type { PerUser } from "./per-user";
import { seededNumbers } from "./seeded-numbers";

/** What is remembered of a card's last answer. */
export type CardMemory = { fsrsState: 1 | 2 | 3; lastReviewAt: string; data: FsrsData };

export type CardSchedule = {
  /** Moves with every change, so that an answer to an outdated card is noticed. */
  version: number;
  /** The note as this version knows it. */
  learningStatus: LearningStatus;
  nextReviewAt: string | null;
  dueKind: "minute" | "learning_day";
  memory: CardMemory | null;
  skippedUntil: string | null;
};

/** A card's first answer, a review on its day, or a step of minutes. */
export type AnswerKind = "new" | "review" | "step";

export type ReviewRecords = {
  /** By "vocabulary:" or "sentence:" and the note's id. */
  schedules: Record<string, CardSchedule>;
  answers: { card: string; at: string; kind: AnswerKind; rating: FsrsRating }[];
  /** By request id: a repeated request gets the same answer. */
  replies: Record<string, ReviewResponse>;
};

export const newReviewRecords = (): ReviewRecords => ({ schedules: {}, answers: [], replies: {} });

/** Five weeks of reviews, up to yesterday. */
export function seedReview({ now }: { now: number }): PerUser<ReviewRecords> {
  const random = seededNumbers("review");
  const answers = Array.from({ length: 35 }, (_, index) => index + 1).flatMap((day) =>
    Array.from({ length: Math.round(random() * 12) }, (_, card) => ({
      card: `vocabulary:voc_${card + 1}`,
      at: new Date(now - day * 86_400_000).toISOString(),
      kind: "review" as const,
      rating: random() > 0.13 ? (3 as const) : (1 as const),
    })),
  );
  return { usr_learner: { ...newReviewRecords(), answers } };
}
