/*
 * Describes the episodes and documents that belong to one learner and builds a starting set of
 * them. All dates count back from `now`, so the same input gives the same set. Media, subtitles
 * and material are borrowed from catalogue entries, and where no entry fits the samples carry null
 * or empty values instead.
 */
import type { Catalogue, Episode, LibraryDocument } from "./catalogue";

type Processing = {
  /** What became of the import: "processing", "succeeded", "failed" or "timeout". */
  status: string;
  progress: { percent: number };
};

export type OwnEpisode = Episode & {
  ownerId: string;
  downloadUrl: string;
  sourceUrl: string;
  status: "processing" | "ready" | "failed";
  processingWorkflow: Processing | null;
};
export type OwnDocument = LibraryDocument & {
  ownerId: string;
  sourceUrl: string;
  processingWorkflow: Processing | null;
};

/** What learners brought in themselves. */
export type OwnMaterial = { episodes: OwnEpisode[]; documents: OwnDocument[] };

export function seedOwnMaterial({ now, catalogue }: { now: number; catalogue: Catalogue }): OwnMaterial {
  const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString();
  // Spread first in each entry, so what the entry sets itself wins, as `processingWorkflow` does
  // for the video. Days may be fractions: 0.01 is 864 seconds, a little over fourteen minutes ago.
  const item = (days: number) => ({
    ownerId: "usr_learner",
    language: "english",
    cover: null,
    level: null,
    tags: [],
    description: "",
    createdAt: daysAgo(days),
    updatedAt: daysAgo(days),
    processingWorkflow: null,
    sourceUrl: "",
  });
  // Media and subtitles must come from one and the same episode, or the lines would not fit the
  // sound. Episodes without media are passed over.
  const audio = catalogue.episodes.find(({ type, media }) => type === "audio" && media);
  const text = catalogue.documents.find(({ type }) => type !== "book");
  return {
    episodes: [
      {
        ...item(6),
        id: "epi_own1",
        type: "audio",
        name: "Team call, Tuesday",
        subtitle: "",
        author: "",
        duration: 1_260,
        media: audio?.media ?? null,
        subtitles: audio?.subtitles ?? {},
        downloadUrl: "",
        status: "ready",
      },
      {
        ...item(0.01),
        id: "epi_own2",
        type: "video",
        name: "Lecture 4: Rivers and Deltas",
        subtitle: "",
        author: "",
        duration: 2_880,
        media: null,
        subtitles: {},
        downloadUrl: "",
        status: "processing",
        processingWorkflow: { status: "processing", progress: { percent: 35 } },
      },
    ],
    documents: [
      {
        ...item(11),
        id: "doc_own1",
        type: "pasted_text",
        title: "Notes on the Lisbon trip",
        author: "",
        format: "md",
        wordCount: 420,
        sectionCount: 1,
        pageCount: null,
        material: text?.material ?? null,
      },
    ],
  };
}
