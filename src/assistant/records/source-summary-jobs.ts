// Not run by the app: how the server makes and publishes a tree of summaries.

import { z } from "zod";
import { ebookChecksumSchema as checksum } from "@/model/ebook-locator";
import {
  type SummaryNodeShape,
  sourceSummaryTarget,
  summaryCoverage,
  summaryNodeId,
  summaryNodeShape,
  summaryProcessorVersionSchema,
} from "./source-summary";

const mostNodes = 10_000;
const count = z.int().min(0);
const count32 = z.int32().min(0);
const nodeCount = z.int().min(1).max(mostNodes);
const planVersion = z.literal([1, 2, 3]);

const smallestInput = 4096;
const largestInput = 32_768;

/** How much of a source one request to a model may hold. */
export const summaryBudgetSchema = z.strictObject({
  /** Bytes of UTF-8 bound the number of tokens from above. */
  algorithm: z.literal("utf8-upper-bound-v1"),
  platform: z.string().min(1),
  model: z.string().min(1),
  inputTokens: z.int().min(smallestInput).max(largestInput),
});
export type SummaryBudget = z.infer<typeof summaryBudgetSchema>;

export const summaryInputBudget = (
  platform: string,
  model: string,
  limits: { maxInputTokens: number; contextWindowTokens: number },
) =>
  summaryBudgetSchema.parse({
    algorithm: "utf8-upper-bound-v1",
    platform,
    model,
    inputTokens: Math.min(
      largestInput,
      limits.maxInputTokens,
      Math.floor((limits.contextWindowTokens * 4) / 5) - 2048,
    ),
  });

/** Room for what a second attempt adds to a request. */
export const summaryRetryReserve = 1024;

export const summaryRequestSize = (system: string, prompt: string) =>
  new TextEncoder().encode(system + prompt).length + summaryRetryReserve;

/** The shape of a tree before anything is written: children stand before their parents, the root is the last. */
export const sourceSummaryPlanSchema = z
  .strictObject({
    version: planVersion,
    /** Of the summaries. */
    language: z.string().min(1).max(100).optional(),
    budget: summaryBudgetSchema.optional(),
    root: summaryNodeId,
    nodes: z.array(summaryNodeShape.strict()).min(1).max(mostNodes),
  })
  .refine(({ version, budget, nodes }) => version !== 3 || (budget && nodes.every(({ role }) => role)), {
    message: "Chapter plans require budget and node roles",
  })
  .superRefine(({ nodes, root }, context) => {
    const earlier = new Set<string>();
    nodes.forEach(({ id, children }, index) => {
      if (id !== `n${index}` || children.some((child) => !earlier.has(child)))
        context.addIssue({
          code: "custom",
          path: ["nodes", index],
          message: "Plan must be ordered and acyclic",
        });
      earlier.add(id);
    });
    if (root !== nodes.at(-1)?.id)
      context.addIssue({ code: "custom", path: ["root"], message: "Plan must end at its root" });
  });
export type SourceSummaryPlan = z.infer<typeof sourceSummaryPlanSchema>;

const geometry = summaryNodeShape.pick({ role: true, title: true, children: true, ranges: true });

/** Whether two nodes sum up the same. Reading them with one schema brings their fields into one order. */
export function sameGeometry(a: SummaryNodeShape, b: SummaryNodeShape) {
  const schema = a.coverage ? geometry.extend({ coverage: summaryNodeShape.shape.coverage }) : geometry;
  return JSON.stringify(schema.parse(a)) === JSON.stringify(schema.parse(b));
}

export const sourceSummaryModelSchema = z.strictObject({
  platform: z.string().min(1).max(128),
  name: z.string().min(1).max(256),
  fallback: z
    .strictObject({ platform: z.string().min(1).max(128), model: z.string().min(1).max(256) })
    .optional(),
});

/** Describes a finished tree. */
export const sourceSummaryManifestSchema = z.object({
  formatVersion: z.literal(1),
  target: sourceSummaryTarget,
  sourceFingerprint: z.string(),
  sourceVersion: z.string(),
  processorVersion: summaryProcessorVersionSchema,
  model: sourceSummaryModelSchema,
  root: summaryNodeId,
  nodes: z.array(summaryNodeId),
  coverage: summaryCoverage,
});

export const sourceSummaryPublishedManifestSchema = sourceSummaryManifestSchema
  .extend({
    sourceVersion: checksum,
    inputChecksum: checksum,
    checkpointChecksum: checksum.nullable(),
    nodes: z.array(summaryNodeId).min(1).max(mostNodes),
    nodeReferences: z
      .array(z.strictObject({ id: summaryNodeId, checksum: checksum }))
      .min(1)
      .max(mostNodes),
    coverage: summaryCoverage.extend({ sections: count32, readableUnits: count32 }).strict(),
  })
  .strict()
  .refine(
    ({ root, nodes, nodeReferences }) => root === nodes.at(-1) && nodes.length === nodeReferences.length,
    {
      message: "Published summary must end at its root and include every node reference",
    },
  )
  .superRefine(({ nodes, nodeReferences }, context) => {
    nodes.forEach((id, index) => {
      if (id !== `n${index}` || nodeReferences[index]?.id !== id)
        context.addIssue({
          code: "custom",
          path: ["nodes", index],
          message: "Published node references must be consecutive and ordered",
        });
    });
  });

/** Points to a stored plan. */
export const sourceSummaryPlanReferenceSchema = z.strictObject({
  checksum,
  inputChecksum: checksum,
  sourceVersion: checksum,
  version: planVersion,
  nodes: nodeCount,
  leaves: nodeCount,
  gaps: z.array(count),
  unreadablePages: z.array(z.int().min(1)),
});

/** How far the work on a tree has come. */
export const sourceSummaryProgressSchema = z.strictObject({
  nodes: z.int().min(0).max(mostNodes),
  sections: count32,
  units: count32,
  checkpoint: z.strictObject({ checksum, inputChecksum: checksum }).optional(),
  plan: sourceSummaryPlanReferenceSchema.optional(),
  phase: z.enum(["generating", "merging"]).optional(),
  inputDurationMs: z.number().min(0).optional(),
});
