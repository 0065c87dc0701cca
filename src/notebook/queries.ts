/*
 * Reads and changes what the server knows about a learner's notes: the places a note was saved
 * from, page by page, and the number of notes per learning status. Vocabulary and sentences have
 * separate procedures, so the loaders and the removal pick a procedure by the note's type. Both
 * loaders check replies with a schema before they reach the cache. The queries wait for a user id,
 * and removing a place marks the cached families that show it as out of date.
 */
import { infiniteQueryOptions, queryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import type { NotebookItemType } from "@/model/notebook-filters";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { noteSourceSchema } from "./note-source-places";

export type NoteRef = { id: string; itemType: NotebookItemType };

const sourcesPageSchema = z.object({
  list: listOf(noteSourceSchema),
  page: z.number(),
  limit: z.number(),
  total: z.number(),
});

async function loadSources({ id, itemType }: NoteRef, page: number) {
  // The page size is only asked for here; paging later goes by the limit in the reply.
  const request = { id, page, limit: 20 };
  return sourcesPageSchema.parse(
    await (itemType === "vocabulary"
      ? trpcClient.vocabulary.sources.query(request)
      : trpcClient.sentences.sources.query(request)),
  );
}

/** The places that a note was saved from. */
export const noteSourcesQuery = (note: NoteRef, userId: string | undefined) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.noteSources(note.itemType, note.id, userId),
    queryFn: ({ pageParam }) => loadSources(note, pageParam),
    initialPageParam: 1,
    // Pages count from 1. With a limit of 20 and a total of 45, pages 1 and 2 give 20 and 40, so
    // another follows; page 3 gives 60 and the undefined result ends the list. A total of exactly
    // 40 ends after page 2.
    getNextPageParam: ({ page, limit, total }) => (page * limit < total ? page + 1 : undefined),
    enabled: userId !== undefined,
  });

/** Takes one place from a note; the note and its other places stay. */
export function useRemoveNoteSource({ id, itemType }: NoteRef) {
  const cache = useQueryClient();
  return useSingleMutation({
    mutationFn: (sourceId: string) =>
      deletedOrGone(
        itemType === "vocabulary"
          ? trpcClient.vocabulary.deleteSourceLocation.mutate({ id, sourceId })
          : trpcClient.sentences.deleteSourceLocation.mutate({ id, sourceId }),
      ),
    // The first two entries name this one note, while the plain strings name whole families.
    onSuccess: () =>
      invalidateFamilies(cache, [
        ["note-sources", itemType, id],
        ["note-detail", itemType, id],
        // An example names the place that it came from.
        "note-related-examples",
        "notes",
      ]),
  });
}

export const noteStatisticsSchema = z.object({
  statusCounts: z.array(z.object({ learningStatus: z.string(), total: z.number() })),
});

export type NoteType = "word" | "phrase" | "sentence";

async function loadStatusCounts(type: NoteType, text: string, signal: AbortSignal) {
  // Words and phrases share the vocabulary procedure and are told apart by the type filter. The
  // reply stays unknown until the schema has checked it.
  const reply: unknown =
    type === "sentence"
      ? await trpcClient.sentences.statistics.query({ filters: { text } }, { signal })
      : await trpcClient.vocabulary.statistics.query({ filters: { type } }, { signal });
  return noteStatisticsSchema.parse(reply).statusCounts;
}

/** How many notes there are of each learning status; the text narrows the counts of sentences alone. */
export const statusCountsQuery = (type: NoteType, text: string, userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.noteStatusCounts(userId, type, text),
    queryFn: ({ signal }) => loadStatusCounts(type, text, signal),
    enabled: userId !== undefined,
  });
