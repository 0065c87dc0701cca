import type { MaterialKind } from "../../src/model/material-kind";
import type { SavedProgress } from "../rules/weigh-progress";
import type { Catalogue } from "./catalogue";
import type { PerUser } from "./per-user";

/** How far a learner got with an episode or a document. `updatedAt` is the version that the next save names. */
export type LearnerProgress = SavedProgress & {
  kind: MaterialKind;
  id: string;
  percent: number;
  /** Of episodes. */
  positionMs?: number;
  /** Of documents. */
  place?: {
    sectionId?: string;
    sectionOffset?: number;
    ebookLocator?: unknown;
    pageNumber?: number;
    pageOffsetBps?: number;
    pdfRendition?: string;
    pdfChecksum?: string | null;
  };
};

export function seedProgress({
  now,
  catalogue,
}: {
  now: number;
  catalogue: Catalogue;
}): PerUser<LearnerProgress[]> {
  const progress = (kind: LearnerProgress["kind"], id: string, percent: number, hoursAgo: number) => ({
    kind,
    id,
    percent,
    updatedAt: new Date(now - hoursAgo * 3_600_000).toISOString(),
    // The samples, which the other episodes borrow, last a little over two minutes.
    ...(kind === "episode" && { positionMs: percent * 1_300 }),
  });
  const [video] = catalogue.episodes;
  return {
    usr_learner: [
      ...(video ? [progress("episode", video.id, 42, 3)] : []),
      progress("episode", "epi_s8n2", 71, 20),
      progress("document", "doc_s16n4", 18, 26),
      progress("document", "doc_b1", 7, 49),
      progress("episode", "epi_s2n1", 100, 75),
      progress("episode", "epi_b21", 12, 98),
      progress("document", "doc_s17n3", 100, 120),
    ],
  };
}
