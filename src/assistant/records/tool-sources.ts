/*
 * Describes how a model finds, reads and cites passages of a material. A search returns passages,
 * each with a `readInput` for the excerpt tool; an excerpt can return a `next` in the same shape
 * to read on; and the `ref` of a passage is what the citing tool takes. The overview lists a
 * material's entries with the section or page to read. Passages, materials, readability and next
 * actions are defined once and reused, so a change to them shows in several results.
 */
import { z } from "zod";
import { ebookLocatorSchema } from "@/model/ebook-locator";
import { materialKinds } from "@/model/material-kind";
import { pdfLocatorSchema } from "@/model/pdf-locator";

// Tools that read in the learner's materials. Inputs come from a model and are strict; outputs may grow.

const count = z.int().min(0);
const sourceRef = z
  .string()
  .min(1)
  .max(200)
  .describe("A reference that an earlier result of this conversation returned. Omit for the open material.");

/**
 * Travels inside each passage, and also stands alone in the search and overview results, where it
 * is optional because the material may not be available.
 */
export const zavToolMaterialSchema = z.object({
  type: z.enum(materialKinds),
  id: z.string().min(1),
  title: z.string(),
  language: z.string(),
  /** A path of the web app, which `mobileZavDestination` turns into a screen. */
  href: z.string(),
});
export type ZavToolMaterial = z.infer<typeof zavToolMaterialSchema>;

/** One sentence of a document. */
export const zavDocumentCueSourceSchema = z.object({
  documentId: z.string(),
  documentSectionId: z.string(),
  cueSetChecksum: z.string(),
  cueKey: z.string(),
  blockId: z.string(),
  startOffset: count,
  endOffset: z.int().min(1),
});

/** A piece of a material with its place there. */
export const zavSourcePassageSchema = z.object({
  ref: z.string(),
  material: zavToolMaterialSchema,
  version: z.string(),
  text: z.string(),
  sectionTitle: z.string().optional(),
  sectionIndex: count.optional(),
  pageNumber: z.int().min(1).optional(),
  documentSource: zavDocumentCueSourceSchema.optional(),
  /** Seconds, like the end. */
  startTime: z.number().min(0).optional(),
  endTime: z.number().min(0).optional(),
  ebookLocator: ebookLocatorSchema.optional(),
  pdfLocator: pdfLocatorSchema.optional(),
});
export type ZavSourcePassage = z.infer<typeof zavSourcePassageSchema>;

/**
 * Says how far a material's text can be used. It is separate from `sourceStatus`, which is the
 * outcome of a single read or search.
 */
export const zavReadabilitySchema = z.enum([
  "readable",
  "partial",
  "processing",
  "noText",
  "failed",
  "inaccessible",
  "checkFailed",
]);

/** Tools worth calling next. */
export const zavSourceRecallNextActionsSchema = z
  .array(z.enum(["searchSourceText", "getSourceSummary", "getSourceOverview", "readSourceExcerpt"]))
  .max(3);

/**
 * Shared by the excerpt and the search results. `passages` and `items` stay required for each of
 * these values, so a result other than "ok" still has to carry a list, if an empty one.
 */
const sourceStatus = z.enum(["ok", "unavailable", "outOfBounds", "stale", "noSource"]);

/**
 * Kept loose and without the position check because it serves twice: as the base of the input and
 * as the suggested call inside outputs. There an unknown key is dropped rather than failing the
 * whole result. The default applies in both places, so a suggestion without a `direction` is
 * parsed as "around".
 */
const readSourceExcerpt = z.object({
  sourceRef: sourceRef.optional(),
  expectedVersion: z.string().min(1).max(100).optional(),
  sectionIndex: count.optional(),
  pageNumber: z.int().min(1).optional(),
  time: z.number().min(0).optional().describe("Seconds into an episode."),
  direction: z.enum(["around", "previous", "next"]).default("around"),
  cursor: count.optional(),
});

/**
 * Counts the positions that are set and allows one at most; with none, the call names no place.
 * The test is against undefined, so section 0 and second 0 count: { sectionIndex: 0, time: 0 }
 * gives 2 and fails. `next` and `readInput` don't run this check when they are parsed, so whoever
 * fills them must keep to one position for the call to be accepted later.
 */
export const zavReadSourceExcerptInput = readSourceExcerpt
  .strict()
  .refine(
    ({ sectionIndex, pageNumber, time }) =>
      [sectionIndex, pageNumber, time].filter((place) => place !== undefined).length <= 1,
    "Choose one position",
  );

/**
 * `truncated` is required while `sectionComplete` and `next` may be absent, so a reader can't take
 * a missing `next` as the sign that nothing was cut.
 */
export const zavReadSourceExcerptOutput = z.object({
  status: sourceStatus,
  message: z.string().optional(),
  passages: z.array(zavSourcePassageSchema),
  truncated: z.boolean(),
  sectionComplete: z.boolean().optional(),
  /** Reads on from here. */
  next: readSourceExcerpt.optional(),
});
export type ZavReadSourceExcerptOutput = z.infer<typeof zavReadSourceExcerptOutput>;

/**
 * Used for the query and for its alternatives, so both are trimmed first and a blank one is
 * rejected.
 */
const searchText = z.string().trim().min(1).max(200);
const mode = z.enum(["literal", "semantic"]);
const matchMode = z.enum(["phrase", "keywords"]);

/**
 * One query and up to two alternatives make three expressions, which is also the most that the
 * output's `expressions` holds; raise both limits together. `mode` and `matchMode` have no
 * default, so the tool can tell an omitted one from a chosen one. The cursor is a string here,
 * while the excerpt tool's cursor is a whole number: the two can't be swapped.
 */
export const zavSearchSourceTextInput = z.strictObject({
  sourceRef: sourceRef.optional(),
  query: searchText,
  mode: mode
    .optional()
    .describe('Omit it or use "literal". "semantic" is kept for later and answers "unavailable" for now.'),
  matchMode: matchMode
    .optional()
    .describe(
      '"phrase" keeps the order of the words. "keywords" wants every term of an expression in one unit of the text, in any order. Put expressions into the language of the material first.',
    ),
  alternatives: z.array(searchText).max(2).optional(),
  rewriteRetry: z
    .boolean()
    .optional()
    .describe(
      "True only for the one automatic retry with other words after nothing was found, once a reply.",
    ),
  sectionIndex: count.optional(),
  startUnit: count.optional(),
  endUnit: z.int().min(1).optional(),
  limit: z.int().min(1).max(10).default(5),
  cursor: z
    .string()
    .min(1)
    .max(200)
    .optional()
    .describe("Only a nextCursor that an earlier search for the same words in the same material returned."),
});

/**
 * Only the status, query, items, scan counts and `complete` are required, so a search that never
 * reached a material can still answer, with zeros and an empty list. `scopeComplete` is separate
 * from `complete`, as a search may finish its narrower scope without having covered the material.
 */
export const zavSearchSourceTextOutput = z.object({
  status: sourceStatus,
  message: z.string().optional(),
  sourceRef: z.string().optional(),
  query: z.string(),
  mode: mode.optional(),
  matchMode: matchMode.optional(),
  nextActions: zavSourceRecallNextActionsSchema.optional(),
  expressions: z.array(z.string()).max(3).optional(),
  searchRange: z
    .object({ sectionIndex: z.int(), startUnit: z.int().optional(), endUnit: z.int().optional() })
    .optional(),
  material: zavToolMaterialSchema.optional(),
  version: z.string().optional(),
  items: z.array(
    z.object({
      passage: zavSourcePassageSchema,
      /** Reads around the passage. */
      readInput: readSourceExcerpt,
    }),
  ),
  scanned: z.object({ sections: count, totalSections: count }),
  complete: z.boolean(),
  scope: z.enum(["chapter", "pages", "expanded", "material"]).optional(),
  scopeComplete: z.boolean().optional(),
  unreadablePages: z.array(z.int().min(1)).optional(),
  nextCursor: z.string().optional(),
  continuation: z
    .object({
      section: count,
      unit: count,
      origin: count.optional(),
      scopeEnd: count.optional(),
      radius: count.optional(),
      anchorPage: z.int().min(1).optional(),
    })
    .optional(),
});
export type ZavSearchSourceTextOutput = z.infer<typeof zavSearchSourceTextOutput>;

/**
 * Pages start at 1, while sections and units start at 0.
 */
export const zavSourceOverviewInput = z.strictObject({
  sourceRef: sourceRef.optional(),
  page: z.int().min(1).max(1000).default(1),
});

/**
 * A page holds up to 30 entries, and a 31st fails the parse, so a longer list has to be split;
 * `hasMore` then tells that another page follows. An entry may lack a title, a section or a page,
 * and readers must allow for each.
 */
export const zavSourceOverviewOutput = z.object({
  nextActions: zavSourceRecallNextActionsSchema.optional(),
  readability: zavReadabilitySchema,
  summaryStatus: z.enum(["pending", "ready", "failed", "limited"]).optional(),
  material: zavToolMaterialSchema.optional(),
  version: z.string().optional(),
  timeRange: z.object({ start: z.number().min(0), end: z.number().min(0) }).optional(),
  entries: z
    .array(
      z.object({
        title: z.string().nullable(),
        depth: count,
        sectionIndex: count.optional(),
        pageNumber: z.int().min(1).optional(),
        pageEnd: z.int().min(1).optional(),
        wordCount: count.optional(),
      }),
    )
    .max(30),
  total: count,
  page: z.int().min(1),
  hasMore: z.boolean(),
});
export type ZavSourceOverviewOutput = z.infer<typeof zavSourceOverviewOutput>;

/**
 * Takes 1 to 8 references. Repeated ones pass this schema, as nothing here compares them.
 */
export const zavCiteSourcesInput = z.strictObject({
  refs: z.array(z.string().min(1).max(200)).min(1).max(8),
});

/**
 * Numbers start at 1. A reference that can't be cited goes into `invalidRefs`, so one bad
 * reference needn't fail the whole call.
 */
export const zavCiteSourcesOutput = z.object({
  items: z.array(z.object({ number: z.int().min(1), passage: zavSourcePassageSchema })).max(8),
  invalidRefs: z.array(z.string()),
});
export type ZavCiteSourcesOutput = z.infer<typeof zavCiteSourcesOutput>;
