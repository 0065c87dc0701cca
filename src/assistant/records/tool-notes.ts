/*
 * Describes with Zod what goes into and comes out of the tools for saved words, sentences, due
 * cards and past conversations. A tool call's arguments are parsed by an input schema, which trims
 * text, fills in defaults and fails on an unknown key; an output schema drops unknown keys
 * instead. The kinds, the paging and the learning status are shared, so a change to one of them
 * reaches several tools. The exported types are inferred from the schemas and follow them.
 */
import { z } from "zod";
import { learningStatusSchema } from "@/model/learning-status";
import { zavExcerptLength } from "./positions";

// Tools that keep and find the learner's words and sentences, review them, and look back at earlier conversations.
// Inputs come from a model and are strict; outputs may grow.

const page = z.int().min(1).max(1000).default(1);
/**
 * The kind of one stored item. Inputs that filter use `anyKind` instead, which adds "all" and
 * falls back to it when the field is left out.
 */
const noteKind = z.enum(["vocabulary", "sentence"]);
const anyKind = z.enum(["all", "vocabulary", "sentence"]).default("all");

/**
 * The refinement compares two booleans, so `words` must be there exactly when the scope is
 * "words". With "allCards" and a list, false === true fails; with "words" and no list, true ===
 * false fails. The error is attached to `words`. An entry is trimmed before its length is checked,
 * so one of blanks alone is rejected.
 */
export const zavSaveVocabularyInput = z
  .strictObject({
    scope: z.enum(["words", "allCards"]),
    words: z.array(z.string().trim().min(1).max(120)).min(1).max(50).optional(),
  })
  .refine(({ scope, words }) => (scope === "words") === (words !== undefined), {
    path: ["words"],
    message: "Provide words only for scope words; omit them for allCards.",
  });

/**
 * Each item has its own status, so one call can report a saved word next to one that was not
 * found. The id may be absent whatever the status is.
 */
export const zavSaveVocabularyOutput = z.object({
  items: z.array(
    z.object({
      word: z.string(),
      status: z.enum(["saved", "alreadySaved", "notFound"]),
      vocabularyId: z.string().optional(),
    }),
  ),
});
export type ZavSaveVocabularyOutput = z.infer<typeof zavSaveVocabularyOutput>;

/**
 * Text is trimmed before it is measured, so a blank sentence fails. A translation has no minimum
 * and may end up empty. Without languages, a sentence counts as "en" and its translation as
 * "zh-Hans", even if no translation is given.
 */
export const zavSaveSentenceInput = z.strictObject({
  sentences: z
    .array(
      z.strictObject({
        text: z.string().trim().min(1).max(zavExcerptLength),
        language: z.enum(["en", "zh", "ja"]).default("en"),
        translation: z.string().trim().max(zavExcerptLength).optional(),
        translationLanguage: z.enum(["zh-Hans", "en", "ja"]).default("zh-Hans"),
        sourceRef: z.string().min(1).max(200).optional(),
      }),
    )
    .min(1)
    .max(10),
});

/**
 * `status` tells what became of the sentence, `sourceStatus` what became of its reference; "none"
 * leaves room for a sentence that came without one.
 */
export const zavSaveSentenceOutput = z.object({
  items: z.array(
    z.object({
      text: z.string(),
      status: z.enum(["saved", "alreadySaved", "sourceInvalid"]),
      userSentenceId: z.string().optional(),
      sourceStatus: z.enum(["verified", "none", "invalid"]),
      message: z.string().optional(),
    }),
  ),
});
export type ZavSaveSentenceOutput = z.infer<typeof zavSaveSentenceOutput>;

/**
 * Accepts a time ending in Z or in an offset such as +08:00, and rejects one with neither, which
 * would name no definite moment.
 */
const momentWithOffset = z.iso.datetime({ offset: true });

/**
 * The range is compared as moments, not as strings: 09:00+08:00 is 01:00Z, so it may come before
 * 02:00Z on the same day although its text sorts later. Equal ends pass, and a range open on
 * either side is not checked.
 */
export const zavSearchLearningRecordsInput = z
  .strictObject({
    kind: anyKind,
    query: z.string().trim().min(1).max(300).optional(),
    match: z.enum(["exact", "contains"]).default("contains"),
    from: momentWithOffset.optional(),
    to: momentWithOffset.optional(),
    learningStatuses: z.array(learningStatusSchema).max(3).optional(),
    currentMaterial: z.boolean().default(false),
    page,
    limit: z.int().min(1).max(20).default(10),
  })
  .refine(({ from, to }) => !from || !to || Date.parse(from) <= Date.parse(to), "Invalid date range");

export const zavSearchLearningRecordsOutput = z.object({
  items: z.array(
    z.object({
      id: z.string(),
      kind: noteKind,
      text: z.string(),
      translation: z.string().nullable(),
      language: z.string(),
      learningStatus: learningStatusSchema,
      createdAt: z.string(),
      sources: z.array(
        z.object({
          ref: z.string(),
          title: z.string().nullable(),
          available: z.boolean(),
          href: z.string().nullable(),
        }),
      ),
      sourcesTruncated: z.boolean(),
    }),
  ),
  total: z.number(),
  page: z.number(),
  limit: z.number(),
});
export type ZavSearchLearningRecordsOutput = z.infer<typeof zavSearchLearningRecordsOutput>;

/** A card that is due. */
export const zavReviewItem = z.object({
  id: z.string().min(1),
  itemType: noteKind,
  text: z.string(),
  translation: z.string().nullable(),
  learningStatus: learningStatusSchema,
  reviewCount: z.int().min(0),
  nextReviewAt: z.iso.datetime(),
});

export const zavGetReviewQueueInput = z.strictObject({
  kind: anyKind,
  currentMaterial: z.boolean().default(false),
  limit: z.int().min(1).max(20).default(5),
});

/**
 * `dueCount` may be left out, so a reader has to rely on `hasMore` to know whether more cards
 * wait.
 */
export const zavGetReviewQueueOutput = z.object({
  items: z.array(zavReviewItem),
  hasMore: z.boolean(),
  dueCount: z.int().min(0).optional(),
});
export type ZavGetReviewQueueOutput = z.infer<typeof zavGetReviewQueueOutput>;

/**
 * Here `nextReviewAt` may be null, unlike in `zavReviewItem`, where a card in the queue must have
 * a time.
 */
export const zavSubmitReviewResultOutput = z.object({
  status: z.literal("success"),
  id: z.string(),
  itemType: noteKind,
  text: z.string(),
  learningStatus: learningStatusSchema,
  reviewCount: z.int(),
  nextReviewAt: z.iso.datetime().nullable(),
});
export type ZavSubmitReviewResultOutput = z.infer<typeof zavSubmitReviewResultOutput>;

/**
 * Has tighter bounds than the shared `page`: at most 100 pages of 10, so no more than 1000 hits
 * can be reached.
 */
export const zavSearchPastConversationsInput = z.strictObject({
  query: z.string().trim().min(1).max(200),
  page: z.int().min(1).max(100).default(1),
  limit: z.int().min(1).max(10).default(5),
});

export const zavSearchPastConversationsOutput = z.object({
  query: z.string(),
  items: z.array(
    z.object({
      sessionId: z.string(),
      messageId: z.string(),
      title: z.string(),
      role: z.enum(["user", "assistant"]),
      excerpt: z.string(),
      createdAt: z.iso.datetime(),
      href: z.string(),
    }),
  ),
  page: z.int(),
  hasMore: z.boolean(),
});
export type ZavSearchPastConversationsOutput = z.infer<typeof zavSearchPastConversationsOutput>;
