/*
 * Describes what three tools take and return: a search for materials, an overview of learning and
 * the progress in single materials. Parsing an input fills in defaults and refuses filters that
 * contradict each other, and the descriptions tell the model how to choose its arguments. Search
 * and progress return pages of items, each with a ref, and progress can take such a reference back
 * as its sourceRef.
 */
import { z } from "zod";
import { cefrLevelSchema } from "@/model/cefr-levels";
import { contentTagListSchema } from "@/model/content-tags";
import { recommendedCefrLevelsSchema } from "@/model/learning-profile";
import { learningStatusSchema } from "@/model/learning-status";
import { trimmedTimeZoneSchema } from "@/model/statistics-input";
import { zavPositionSchema } from "./positions";
import { zavToolMaterialSchema } from "./tool-sources";

// Tools that find material to learn from and tell how learning goes. Inputs come from a model and are strict; outputs
// may grow.

const materialKinds = ["book", "document", "audio", "video"] as const;
const materialKind = z.enum(materialKinds);
/**
 * Only for filters: "all" is no kind of its own, so the items in results use materialKind instead.
 */
const anyMaterialKind = z.enum(["all", ...materialKinds]).default("all");
/**
 * Must be a whole number: the text "2" is refused, not converted.
 */
const page = z.int().min(1).max(1000).default(1);

/**
 * An empty object is valid and becomes type "all", page 1 and limit 10. The refinements see values
 * with defaults filled in, so a missing includeNextLevel counts as false. Giving level together
 * with levels fails at levels. Setting includeNextLevel without level fails at level, even when
 * levels is there.
 */
export const zavSearchMaterialsInput = z
  .strictObject({
    query: z
      .string()
      .trim()
      .min(1)
      .max(300)
      .optional()
      .describe(
        "A phrase that stands word for word in a title, an author or a description; there is no search by meaning. Keep a title as the learner gave it. Omit it for general recommendations and where language, level or tags say all: it never holds a language, a CEFR level or a list of interests.",
      ),
    type: anyMaterialKind,
    language: z.enum(["english", "chinese", "japanese", "korean", "french"]).optional(),
    level: cefrLevelSchema.optional().describe("One CEFR level. Do not repeat it in query."),
    includeNextLevel: z
      .boolean()
      .default(false)
      .describe("Adds the level above, for a request that spans both. C2 stays C2."),
    levels: recommendedCefrLevelsSchema
      .optional()
      .describe(
        "Any of these levels: those recommended to the learner, or those asked for. Takes the place of level and includeNextLevel.",
      ),
    tags: contentTagListSchema
      .optional()
      .describe(
        "Any of these tags. The learner's interests go here by their ids and not into query as well. Different filters must all hold.",
      ),
    page,
    limit: z.int().min(1).max(20).default(10),
  })
  .refine(({ level, levels }) => !level || !levels, {
    path: ["levels"],
    message: "Choose either level or levels.",
  })
  .refine(({ level, includeNextLevel }) => level || !includeNextLevel, {
    path: ["level"],
    message: "level is required when includeNextLevel is true",
  });

/**
 * Author, level and description must be present, if only as null, while coverUrl may also be
 * missing. Unknown keys are dropped, not refused.
 */
export const zavSearchMaterialsOutput = z.object({
  items: z.array(
    z.object({
      ref: z.string(),
      material: zavToolMaterialSchema,
      type: materialKind,
      coverUrl: z.string().nullish(),
      author: z.string().nullable(),
      level: z.string().nullable(),
      description: z.string().nullable(),
      tags: z.array(z.string()),
    }),
  ),
  total: z.number(),
  page: z.number(),
  limit: z.number(),
  hasMore: z.boolean(),
});
export type ZavSearchMaterialsOutput = z.infer<typeof zavSearchMaterialsOutput>;

/**
 * Serves the input and the output, so a result names the range it covers.
 */
const range = z.enum(["7d", "30d", "all"]);
/**
 * Needs a zone: a time that ends in Z or +08:00 passes, one without either fails.
 */
const moment = z.iso.datetime({ offset: true });
/**
 * One split into words and sentences for what was added, saved and is due, so these figures can be
 * compared.
 */
const counts = z.object({ vocabulary: z.number(), sentences: z.number(), total: z.number() });
const statusCounts = z.array(z.object({ learningStatus: learningStatusSchema, total: z.number() }));

/**
 * A call without arguments asks for the last choice-free default, "7d".
 */
export const zavGetLearningOverviewInput = z.strictObject({ range: range.default("7d") });

/**
 * Only from may be missing; to and asOf are required. The literal consumptionBasis states that
 * listening and reading are counted by UTC days, whatever timeZone says.
 */
export const zavGetLearningOverviewOutput = z.object({
  range,
  timeZone: trimmedTimeZoneSchema,
  from: moment.optional(),
  to: moment,
  asOf: moment,
  period: z.object({ added: counts, listeningSeconds: z.number(), readingWords: z.number() }),
  current: z.object({
    saved: counts,
    vocabularyStatusCounts: statusCounts,
    sentenceStatusCounts: statusCounts,
    due: counts,
    dueSoon: counts,
  }),
  consumptionBasis: z.literal("utc-days"),
  href: z.literal("/learning-progress"),
});
export type ZavGetLearningOverviewOutput = z.infer<typeof zavGetLearningOverviewOutput>;

/**
 * Filter and result share this list, so a status added here is accepted by both. The filter adds
 * "all".
 */
const progressStatuses = ["inProgress", "atEnd", "historyOnly"] as const;

/**
 * With neither sourceRef nor currentMaterial the request is for recent learning; with both it is
 * refused. That refinement names no path, so its issue belongs to the whole object and not to one
 * field.
 */
export const zavGetLearningProgressInput = z
  .strictObject({
    sourceRef: z
      .string()
      .min(1)
      .max(200)
      .optional()
      .describe("A material that an earlier result of this conversation returned. Omit for recent learning."),
    currentMaterial: z.boolean().default(false),
    query: z.string().trim().min(1).max(200).optional(),
    type: anyMaterialKind,
    status: z.enum(["all", ...progressStatuses]).default("all"),
    page,
    limit: z.int().min(1).max(20).default(5),
  })
  .refine(
    ({ currentMaterial, sourceRef }) => !currentMaterial || !sourceRef,
    "Choose either the conversation material or a source reference.",
  );

/**
 * Here historyAt must end in Z, since an offset such as +08:00 is not allowed, unlike in the
 * overview. A percent lies from 0 to 100, and null stands where there is none.
 */
export const zavGetLearningProgressOutput = z.object({
  items: z.array(
    z.object({
      ref: z.string(),
      material: zavToolMaterialSchema,
      type: materialKind,
      coverUrl: z.string().nullable(),
      historyAt: z.iso.datetime(),
      status: z.enum(progressStatuses),
      percent: z.number().min(0).max(100).nullable(),
      position: zavPositionSchema.extend({ sectionId: z.string().optional() }),
    }),
  ),
  page: z.number(),
  limit: z.number(),
  hasMore: z.boolean(),
});
export type ZavGetLearningProgressOutput = z.infer<typeof zavGetLearningProgressOutput>;
