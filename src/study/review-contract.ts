import { z } from "zod";

/** 1 forgot, 2 hard, 3 remembered, 4 easy. */
export const fsrsRatingSchema = z.literal([1, 2, 3, 4]);
export type FsrsRating = z.infer<typeof fsrsRatingSchema>;

const itemTypeSchema = z.enum(["vocabulary", "sentence"]);
const dueKindSchema = z.enum(["minute", "learning_day"]);
const fsrsStateSchema = z.literal([1, 2, 3]);
const count = z.int().min(0);

export const reviewCardIdentity = z.object({
  /** Begins with "entry:" for a wordbook's word that is not yet a note. */
  id: z.string().min(1),
  itemType: itemTypeSchema,
  wordbookKey: z.string().min(1).optional(),
  entryId: z.string().min(1).optional(),
});
export type ReviewCardIdentity = z.infer<typeof reviewCardIdentity>;

/** What `review.submit` takes: an answer that can be sent again without counting twice. */
export const reviewSubmitSchema = z.strictObject({
  ...reviewCardIdentity.shape,
  rating: fsrsRatingSchema,
  requestId: z.uuid(),
  expectedScheduleVersion: count,
  relearn: z.boolean().default(false),
});
export type ReviewAnswer = z.infer<typeof reviewSubmitSchema>;

/** What `review.submit` gives back. */
export const reviewResponseSchema = z.object({
  ...reviewCardIdentity.shape,
  learningStatus: z.literal("learning"),
  scheduleVersion: count,
  rating: fsrsRatingSchema,
  nextReviewAt: z.coerce.date<string>(),
  dueKind: dueKindSchema,
  dueLearningDay: z.string().nullable(),
  fsrsState: fsrsStateSchema,
  newCount: count,
  reviewCount: count,
  answerCount: count,
});
export type ReviewResponse = z.input<typeof reviewResponseSchema>;

/** What the server keeps of one card's memory. */
export const fsrsDataSchema = z.strictObject({
  schemaVersion: z.literal(1),
  algorithmVersion: z.literal("FSRS-6"),
  libraryVersion: z.literal("ts-fsrs 5.4.2"),
  parametersVersion: z.literal(1),
  card: z.strictObject({
    due: z.iso.datetime(),
    stability: z.number().min(0.001).max(36_500),
    difficulty: z.number().min(1).max(10),
    learning_steps: count,
    scheduled_days: count,
    reps: count,
    lapses: count,
    elapsed_days: count,
  }),
});
export type FsrsData = z.infer<typeof fsrsDataSchema>;
