/*
 * Shows what the learner has begun, latest first, and saves how far they are in an episode. The
 * list joins each progress record to its material and carries the two along as a pair, because the
 * filters look at the material while the reply holds the entry alone. Saving goes through
 * saveProgress once the episode is known to exist.
 */
import { z } from "zod";
import type { LearnerProgress } from "../records/progress";
import { matches } from "../rules/material-filters";
import {
  documentReply,
  episodeReply,
  findDocument,
  findEpisode,
  requireFound,
} from "../rules/material-replies";
import { paged, pageInput } from "../rules/paging";
import { episodeProgressInput, saveProgress } from "../rules/save-progress";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

const types = ["all", "video", "podcast", "books", "documents"] as const;

/**
 * The book check must come first, since a book is a document too and would otherwise land in
 * "documents". An episode that is no video counts as a podcast.
 */
const typeOf = (kind: LearnerProgress["kind"], type: string): (typeof types)[number] => {
  if (type === "book") return "books";
  if (kind === "document") return "documents";
  return type === "video" ? "video" : "podcast";
};

/** Nothing for material that is gone. */
function historyEntry(context: LearnerContext, { kind, id, percent, updatedAt: historyAt }: LearnerProgress) {
  // The kinds have separate branches because their entries differ: an episode has progressPercent,
  // a document has percent.
  if (kind === "episode") {
    const material = findEpisode(context, id);
    const progress = { progressPercent: percent };
    return (
      material && { material, entry: { kind, episode: episodeReply(context, material), progress, historyAt } }
    );
  }
  const material = findDocument(context, id);
  const progress = { percent };
  return (
    material && { material, entry: { kind, document: documentReply(context, material), progress, historyAt } }
  );
}

export const libraryHistoryRouter = router({
  list: protectedProcedure
    .input(pageInput.extend({ query: z.string().max(200).optional(), type: z.enum(types).default("all") }))
    .query(({ ctx, input }) => {
      // Sorting works in place, so it is done on a copy to leave the stored order alone. Comparing
      // the dates as text gives the order of time as long as they share one ISO form. Entries
      // without material are removed before the later filters read it.
      const found = [...(ctx.world.progress[ctx.user.id] ?? [])]
        .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt))
        .map((progress) => historyEntry(ctx, progress))
        .filter((found) => found !== undefined)
        .filter(({ material }) => matches(material, { query: input.query }))
        .filter(
          ({ material, entry }) => input.type === "all" || typeOf(entry.kind, material.type) === input.type,
        );
      return paged(
        found.map(({ entry }) => entry),
        input,
      );
    }),

  updateProgress: protectedProcedure.input(episodeProgressInput).mutation(({ ctx, input }) => {
    const { episodeId, positionMs, progressPercent, expectedUpdatedAt, progressCheckpoint } = input;
    // Keeps progress from being saved for an episode that cannot be found.
    requireFound(findEpisode(ctx, episodeId));
    const { updatedAt } = saveProgress(
      ctx,
      { kind: "episode", id: episodeId, percent: progressPercent, positionMs },
      { expectedUpdatedAt, progressCheckpoint },
    );
    return { updatedAt };
  }),
});
