/*
 * Describes the progress that clients may send for episodes and documents, and stores it as one
 * record for each kind and id. `weighProgress` compares the claim with the saved record before
 * anything is written.
 */
import { z } from "zod";
import { recordsOf } from "../records/per-user";
import type { LearnerProgress } from "../records/progress";
import { type LearnerContext, refusal } from "../trpc";
import { nextProgressVersion, progressConflictMessage, weighProgress } from "./weigh-progress";

/**
 * Both inputs share these fields, which tell what the client last saw and which of its own saves
 * this is.
 */
const claim = {
  expectedUpdatedAt: z.iso.datetime().nullish(),
  progressCheckpoint: z.object({ id: z.string(), sequence: z.int().min(0) }).optional(),
};
const percent = z.number().min(0).max(100);

export const episodeProgressInput = z.object({
  resourceType: z.literal("episode"),
  episodeId: z.string(),
  positionMs: z.number().min(0),
  progressPercent: percent,
  ...claim,
});
export const documentProgressInput = z.object({
  kind: z.literal("document").optional(),
  documentId: z.string(),
  percent,
  ebookLocator: z.unknown().optional(),
  sectionId: z.string().optional(),
  sectionOffset: z.number().optional(),
  pageNumber: z.int().optional(),
  pageOffsetBps: z.int().optional(),
  pdfRendition: z.string().optional(),
  pdfChecksum: z.string().nullish(),
  ...claim,
});

type Claim = Parameters<typeof weighProgress>[1];

/** Saves a position unless another device was there first; gives the record that holds now. */
export function saveProgress(
  { world, user, now }: LearnerContext,
  position: Omit<LearnerProgress, "updatedAt" | "progressCheckpoint">,
  claimed: Claim,
): LearnerProgress {
  const all = recordsOf(world.progress, user.id, () => []);
  // The kind is compared as well, since an episode and a document could have the same id.
  const saved = all.find(({ kind, id }) => kind === position.kind && id === position.id);
  const verdict = weighProgress(saved, claimed);
  if (verdict === "conflict") throw refusal("CONFLICT", progressConflictMessage);
  // A repeat gives back the saved record with its time unchanged.
  if (verdict === "repeat" && saved) return saved;
  const next: LearnerProgress = {
    ...position,
    updatedAt: nextProgressVersion(saved, now()),
    progressCheckpoint: claimed.progressCheckpoint,
  };
  // The old record is taken out and the new one goes to the end, so the list runs from the oldest
  // save to the latest.
  if (saved) all.splice(all.indexOf(saved), 1);
  all.push(next);
  return next;
}
