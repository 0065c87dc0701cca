/*
 * Checks what learners send about their word and sentence notes: where a text comes from, what
 * changes and how a list is filtered and sorted. Small shapes are spread or extended into larger
 * ones, so a change to id, located or noteFilters reaches every schema built on them.
 */
import { z } from "zod";
import { ebookLocatorSchema } from "../../src/model/ebook-locator";
import { learningStatusSchema } from "../../src/model/learning-status";
import { pdfLocatorSchema } from "../../src/model/pdf-locator";

const id = z.string().min(1).max(200);
const seconds = z.number().min(0);

/** The subtitle line that a text was heard in. */
export const episodeFields = z.object({
  episodeId: id.optional(),
  episodeName: z.string().max(500).optional(),
  episodeStartTime: seconds.optional(),
  episodeEndTime: seconds.optional(),
});

/** The reply of the assistant that a text was taken from. */
export const zavSource = z.strictObject({ sessionId: id, messageId: id });

/**
 * Both are optional, and neither rules out the other.
 */
const located = {
  ebookSource: z.object({ documentId: id, ebookLocator: ebookLocatorSchema }).optional(),
  pdfSource: z.object({ documentId: id, pdfLocator: pdfLocatorSchema }).optional(),
};

/**
 * Here the episode is an object of its own that must name its id, while a sentence carries the
 * same fields at its top level, all optional.
 */
export const wordSource = z.object({
  ...located,
  episodeSource: episodeFields.required({ episodeId: true }).optional(),
  documentSource: z.object({ documentId: id, documentSectionId: id.optional() }).optional(),
  sourceSentence: z.string().max(4000).optional(),
});

/**
 * Whole numbers from 0, so a text may begin at the very start of its block.
 */
const offset = z.int().min(0);
/** A document's sentence is named by its cue, so that it is found again in the same version of the text. */
export const sentenceSource = episodeFields.extend({
  ...located,
  zavSource: zavSource.optional(),
  documentSource: z
    .object({
      documentId: id,
      documentSectionId: id,
      blockId: id,
      cueKey: id,
      cueSetChecksum: id,
      startOffset: offset,
      endOffset: offset,
    })
    .optional(),
});

export const noteId = z.object({ id });
/**
 * The id is required, but either change may come alone.
 */
export const noteChange = noteId.extend({
  notes: z.string().max(1000).optional(),
  learningStatus: learningStatusSchema.optional(),
});

const noteFilters = z.object({
  learningStatuses: z.array(learningStatusSchema).optional(),
  reviewDue: z.boolean().optional(),
  episodeId: id.optional(),
});
export const wordFilters = noteFilters.extend({
  type: z.enum(["word", "phrase"]).optional(),
  word: z.string().max(200).optional(),
});
export const sentenceFilters = noteFilters.extend({ text: z.string().max(200).optional() });

/**
 * A list of at most one order: an empty list passes as well as none, two orders are refused.
 */
export const noteSort = z
  .array(z.object({ orderBy: z.enum(["createdAt", "nextReviewAt"]), order: z.enum(["asc", "desc"]) }))
  .max(1)
  .optional();
