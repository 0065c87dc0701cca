import { z } from "zod";
import { ebookLocatorSchema } from "@/model/ebook-locator";

/**
 * Names one run of positions of one item, recorded one over another while unsent; each newer one takes the next
 * sequence. By it the server knows a repeated or continued save of the same run from that of another device.
 */
export const progressCheckpointSchema = z.object({ id: z.uuid(), sequence: z.int().min(1) });
export type ProgressCheckpoint = z.infer<typeof progressCheckpointSchema>;

const percent = z.int().min(0).max(100);

const base = {
  /** The server version that the position replaces, in the form of `progressVersion`; null when there was none. */
  expectedUpdatedAt: z.iso.datetime().nullish(),
  progressCheckpoint: progressCheckpointSchema.optional(),
};

const episodeProgressSchema = z.object({
  kind: z.literal("episode"),
  episodeId: z.string(),
  positionMs: z.int().min(0),
  progressPercent: percent,
  ...base,
});

const documentProgressSchema = z.object({
  kind: z.literal("document"),
  documentId: z.string(),
  percent,
  ebookLocator: ebookLocatorSchema.optional(),
  sectionId: z.string().optional(),
  sectionOffset: z.int().min(0).optional(),
  pageNumber: z.int().min(1).optional(),
  /** Offset within the page, in ten-thousandths of its height. */
  pageOffsetBps: z.int().min(0).max(10_000).optional(),
  pdfRendition: z.enum(["original", "translated"]).optional(),
  pdfChecksum: z.string().nullish(),
  ...base,
});

export const mediaProgressItemSchema = z.discriminatedUnion("kind", [
  episodeProgressSchema,
  documentProgressSchema,
]);

export type EpisodeProgressItem = z.infer<typeof episodeProgressSchema>;
export type DocumentProgressItem = z.infer<typeof documentProgressSchema>;
export type MediaProgressItem = EpisodeProgressItem | DocumentProgressItem;

export const progressKey = (item: MediaProgressItem) =>
  item.kind === "episode" ? `episode:${item.episodeId}` : `document:${item.documentId}`;
