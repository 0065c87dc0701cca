/** How the server weighs saves of one learner's progress that come late, twice, out of order or from two devices. */

export const progressConflictMessage = "Learning progress changed on another device";

type ProgressCheckpoint = { id: string; sequence: number };

export type SavedProgress = { updatedAt: string; progressCheckpoint?: ProgressCheckpoint };

type ProgressClaim = { expectedUpdatedAt?: string | null; progressCheckpoint?: ProgressCheckpoint };

/**
 * "save" when the position replaces the version it was based on, or continues the run of positions saved last;
 * "repeat" when that run already got as far, so that the saved record is the answer; else "conflict".
 */
export function weighProgress(saved: SavedProgress | undefined, claim: ProgressClaim) {
  if ((claim.expectedUpdatedAt ?? null) === (saved?.updatedAt ?? null)) return "save";
  const last = saved?.progressCheckpoint;
  if (!last || last.id !== claim.progressCheckpoint?.id) return "conflict";
  return claim.progressCheckpoint.sequence > last.sequence ? "save" : "repeat";
}

/** Versions tell saves apart, so two within one millisecond must differ too. */
export function nextProgressVersion(saved: SavedProgress | undefined, now: number) {
  const earliest = saved ? Date.parse(saved.updatedAt) + 1 : 0;
  return new Date(Math.max(now, earliest)).toISOString();
}

/** A checkpoint states all activity of its session so far: only a later one replaces it, and nothing is added up. */
export const replacesCheckpoint = (known: { sequence: number } | undefined, next: { sequence: number }) =>
  !known || next.sequence > known.sequence;
