import { z } from "zod";
import { learningStatusSchema } from "@/model/learning-status";
import { listOf } from "@/model/list-of";
import {
  defaultStudyPronunciation,
  pronunciationFields,
  studyPronunciationSchema,
} from "@/model/pronunciation";
import { fsrsRatingSchema, reviewCardIdentity } from "./review-contract";

const text = z.string().nullish();
const count = z.number().min(0).catch(0);

const reviewQueueCardSchema = z.looseObject({
  ...reviewCardIdentity.shape,
  wordbookKey: text,
  entryId: text,
  /** The word, phrase or sentence on the front. */
  prompt: z.string(),
  language: text,
  learningStatus: learningStatusSchema,
  /** Goes back with an answer, so that the server notices one to an outdated card. */
  scheduleVersion: z.number(),
  /** 1 learning, 2 review, 3 relearning. */
  fsrsState: z.number(),
  /** "minute": a short-term step, due at that very moment. */
  dueKind: z.enum(["minute", "learning_day"]),
  nextReviewAt: z.string().nullable(),
  /** When the card would come back after each rating; none on a card that the app put back itself. */
  previews: z.array(z.looseObject({ rating: fsrsRatingSchema, nextReviewAt: z.string() })).catch([]),
  previewedAt: text,
  dictionaryEntry: z
    .looseObject({
      id: z.string(),
      word: z.string(),
      pos: text,
      ...pronunciationFields,
      translation: text,
      definition: text,
    })
    .nullish()
    .catch(null),
  definition: text,
  translation: text,
  /** The meaning in the sentence that the note was saved from. */
  contextTranslation: text,
  pronunciation: text,
  sourceSentence: text,
  sourceSentenceTranslation: text,
  explanation: text,
});
export type ReviewQueueCard = z.infer<typeof reviewQueueCardSchema>;

/** A card that cannot be read is left out; a reply that is no queue at all fails. */
export const reviewQueueSchema = z.looseObject({
  items: listOf(reviewQueueCardSchema),
  total: count,
  allDue: count,
  newCount: count,
  dailyNewCards: count,
  reviewCount: count,
  dailyReviewCards: count,
  answerCount: count,
  ratingMode: z.enum(["simple", "full"]).catch("simple"),
  studyPronunciation: studyPronunciationSchema.catch(defaultStudyPronunciation),
  /** When the learner's next day begins. */
  resetAt: z.iso.datetime({ offset: true }),
  serverNow: z.iso.datetime({ offset: true }),
});
export type ReviewQueue = z.infer<typeof reviewQueueSchema>;

export type ReviewCounts = Pick<ReviewQueue, "newCount" | "reviewCount" | "answerCount">;
