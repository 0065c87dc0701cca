import { z } from "zod";
import { ebookLocatorSchema } from "@/model/ebook-locator";
import { withinLimit } from "@/platform/signals";
import { progressCheckpointSchema } from "@/progress/media-progress-item";
import { progressVersion, type ReaderProgressSession } from "@/progress/progress-version";

/** A place in a document, from the server or still waiting to be sent there. What cannot be read counts as unknown. */
const readerPositionSchema = z.object({
  percent: z.number().catch(0),
  sectionId: z.string().nullish().catch(null),
  sectionOffset: z.number().nullish().catch(null),
  ebookLocator: ebookLocatorSchema.nullish().catch(null),
  updatedAt: z.union([z.string(), z.date()]).nullish().catch(null),
  progressCheckpoint: progressCheckpointSchema.nullish().catch(null),
});
export type ReaderPosition = z.infer<typeof readerPositionSchema>;

export const readerPositionFrom = (value: unknown): ReaderPosition | undefined =>
  readerPositionSchema.safeParse(value).data;

export const openReaderProgressSession = (saved?: ReaderPosition): ReaderProgressSession => ({
  updatedAt: progressVersion(saved?.updatedAt),
  progressCheckpoint: saved?.progressCheckpoint ?? undefined,
});

/** Another saved place is another cache entry of the reader's data. */
export function readerResumeKey(position: ReaderPosition | null | undefined) {
  if (!position) return "";
  const { ebookLocator, sectionId = null, percent, sectionOffset } = position;
  if (ebookLocator) return JSON.stringify([ebookLocator.contentChecksum, ebookLocator.cfi]);
  return JSON.stringify([sectionId, percent, ...(sectionOffset ? [sectionOffset] : [])]);
}

const deadlineMs = 12_000;

/** Runs a save of a position for a limited time. */
export const withReaderProgressDeadline = <Saved>(
  run: (signal: AbortSignal) => Promise<Saved>,
  signal: AbortSignal,
) => withinLimit(deadlineMs, run, signal);
