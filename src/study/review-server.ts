/*
 * Wraps the typed tRPC client in the calls that a round makes. Queue replies pass through a schema
 * before they are handed on, and the caller's own signal can cancel them. Answers, skips and
 * masterings run under one shared time limit, whose signal reaches the requests.
 */
import type { TRPCClient } from "@trpc/client";
import { withinLimit } from "@/platform/signals";
import type { AppRouter } from "../../local-server/router";
import type { ReviewAnswer, ReviewCardIdentity, ReviewResponse } from "./review-contract";
import type { ReviewRoundInput } from "./review-queue";
import { type ReviewQueue, type ReviewQueueCard, reviewQueueSchema } from "./review-records";

/** The procedures of a study round. */
export type ReviewServer = {
  /** Without a mode: today's plan. */
  queue: (input: Partial<ReviewRoundInput>, signal?: AbortSignal) => Promise<ReviewQueue>;
  submit: (answer: ReviewAnswer) => Promise<ReviewResponse>;
  skip: (card: SkippedCard) => Promise<unknown>;
  master: (card: ReviewQueueCard) => Promise<void>;
};

type SkippedCard = Pick<ReviewCardIdentity, "id" | "itemType"> & { expectedScheduleVersion: number };

const missingCard = "卡片不存在，请刷新。";

type Client = Pick<TRPCClient<AppRouter>, "review" | "vocabulary" | "sentences">;

/** All of these can be sent again, so nobody has to wait for a silent server as long as for other changes. */
const answerLimitMs = 20_000;

async function masterCard(
  { vocabulary, sentences }: Client,
  { id, itemType, entryId }: ReviewQueueCard,
  signal: AbortSignal,
) {
  const learningStatus = "mastered";
  let noteId = id;
  // An id with this prefix is no note id yet. The entry is saved first, and the update below then
  // uses the id that the save returned.
  if (itemType === "vocabulary" && id.startsWith("entry:")) {
    if (!entryId) throw new Error("词典条目缺失，请刷新卡片。");
    const entry = { dictionaryEntryId: entryId, learningStatus } as const;
    const saved = await vocabulary.saveDictionaryEntry.mutate(entry, { signal });
    if (!saved) throw new Error(missingCard);
    // A save that already reports the note as mastered spares the update; with another status the
    // update still has to follow.
    if (saved.learningStatus === learningStatus) return;
    noteId = saved.id;
  }
  const notes = itemType === "vocabulary" ? vocabulary : sentences;
  // An empty reply becomes an error, so the caller does not take the card as mastered.
  if (!(await notes.update.mutate({ id: noteId, learningStatus }, { signal }))) throw new Error(missingCard);
}

export const reviewServer = (client: Client): ReviewServer => ({
  queue: async (input, signal) => reviewQueueSchema.parse(await client.review.queue.query(input, { signal })),
  submit: (answer) => withinLimit(answerLimitMs, (signal) => client.review.submit.mutate(answer, { signal })),
  skip: (card) => withinLimit(answerLimitMs, (signal) => client.review.skip.mutate(card, { signal })),
  // Both requests of a mastering share the one limit of 20 seconds.
  master: (card) => withinLimit(answerLimitMs, (signal) => masterCard(client, card, signal)),
});
