import { z } from "zod";
import { ebookChecksumSchema as checksum } from "@/model/ebook-locator";
import { materialKinds } from "@/model/material-kind";
import { zavSourceRecallNextActionsSchema } from "./tool-sources";

// The server keeps a tree of summaries of each material: leaves sum up the units of its text in order, each other node
// its children, and the root the whole. The assistant walks it to find the passages that answer a question.

const count = z.int().min(0);

export const summaryNodeId = z.string().regex(/^n\d+$/);

export const sourceSummaryProcessorVersion = "source-summary-v1";
export const documentSummaryProcessorVersion = "source-summary-v2";
export const summaryProcessorVersionSchema = z.enum([
  sourceSummaryProcessorVersion,
  documentSummaryProcessorVersion,
]);

export const summaryProcessorVersion = (kind: string) =>
  kind === "document" ? documentSummaryProcessorVersion : sourceSummaryProcessorVersion;

/** Where the files of a summary lie in the storage. */
export function summaryObjectPrefix(id: string) {
  if (!/^ssm_[a-z0-9]+$/.test(id)) throw new Error("Invalid summary identity");
  return `source-summaries/${id}/`;
}

export const sourceSummaryTarget = z.object({
  type: z.enum(materialKinds),
  id: z.string().min(1),
});

/** Units of one section that follow each other. */
export const summaryRangeSchema = z
  .object({
    sectionIndex: count,
    startUnit: count,
    /** The unit after the last one. */
    endUnit: z.int().min(1),
    pageNumber: z.int().min(1).optional(),
    startTime: z.number().min(0).optional(),
    endTime: z.number().min(0).optional(),
  })
  .refine(({ startUnit, endUnit }) => endUnit > startUnit, "Range end must follow its start");
export type SummaryRange = z.infer<typeof summaryRangeSchema>;

/** What a model writes for a node. */
export const summaryContentSchema = z.object({
  summary: z.string().min(1).max(2000),
  events: z.array(z.string().min(1).max(300)).max(8),
  entities: z.array(z.string().min(1)),
});

/** A node without its content. */
export const summaryNodeShape = z.object({
  id: summaryNodeId,
  title: z.string().max(300),
  role: z.enum(["chunk", "chapter", "part", "group", "book", "supplement"]).optional(),
  children: z.array(summaryNodeId).max(20),
  ranges: z.array(summaryRangeSchema).max(20),
  coverage: z
    .object({ firstSection: count, lastSection: count, readableUnits: count, rangesComplete: z.boolean() })
    .optional(),
});
export type SummaryNodeShape = z.infer<typeof summaryNodeShape>;

export const summaryNodeSchema = summaryNodeShape.extend(summaryContentSchema.shape);

export const summaryCoverage = z.object({
  sections: z.int(),
  readableUnits: z.int(),
  gaps: z.array(z.int()),
  unreadablePages: z.array(z.int().min(1)).optional(),
});

export const sourceSummaryInputSchema = z.strictObject({
  summaryRevision: checksum
    .optional()
    .describe("Copy it from the result before, whenever you give a nodeRef."),
  sourceRef: z.string().min(1).max(200).optional(),
  nodeRef: summaryNodeId
    .optional()
    .describe("Omit it in the first call. Later, only one that a result returned: never guess."),
});

export const sourceSummaryOutputSchema = z.object({
  summaryRevision: checksum.optional(),
  nextActions: zavSourceRecallNextActionsSchema.optional(),
  status: z.enum(["pending", "ready", "failed", "limited", "unavailable", "stale"]),
  message: z.string().optional(),
  sourceRef: z.string().optional(),
  sourceVersion: z.string().optional(),
  coverage: summaryCoverage.optional(),
  node: summaryNodeSchema.optional(),
  children: z.array(summaryNodeSchema).max(20).default([]),
});
export type SourceSummaryOutput = z.infer<typeof sourceSummaryOutputSchema>;
