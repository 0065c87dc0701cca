/*
 * Reads a word's example sentences page by page and removes single ones. Both ways go through the
 * tRPC client; a removal then invalidates the cached examples, so that the list is read from the
 * server again and not edited in place.
 */
import { infiniteQueryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { invalidateLearningCollections } from "../saving";
import { type NoteRelatedExample, relatedExampleSchema } from "./related-example";

/**
 * A page that does not fit this shape makes parse throw, which the query reports as an error.
 */
const examplesPageSchema = z.object({
  examples: listOf(relatedExampleSchema),
  nextPage: z.number().nullish(),
});

/** The sentences in which the learner met a saved word. */
export const relatedExamplesQuery = (id: string, userId: string | undefined) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.noteRelatedExamples(userId, id),
    // The signal lets the request be cancelled when the query is. Pages count from 1 and ask for
    // ten examples each.
    queryFn: async ({ pageParam: page, signal }) =>
      examplesPageSchema.parse(
        await trpcClient.vocabulary.relatedExamples.query({ id, page, limit: 10 }, { signal }),
      ),
    initialPageParam: 1,
    // Null or undefined ends the list; a number becomes the next pageParam.
    getNextPageParam: ({ nextPage }) => nextPage,
    enabled: userId !== undefined,
  });

/**
 * sourceId wins where both ids are present. With neither, nothing is sent and the promise still
 * resolves, so the list offers removal just for examples that have one of them.
 */
async function removeExample(noteId: string, { sourceId, contextId }: NoteRelatedExample) {
  if (sourceId)
    await trpcClient.vocabulary.deleteSourceLocation.mutate({ id: noteId, sourceId, removeExample: true });
  else if (contextId)
    await trpcClient.vocabulary.deleteContext.mutate({
      vocabularyId: noteId,
      contextDictionaryId: contextId,
    });
}

/** Takes one example from a word, with the place that it came from; the word and its other examples stay. */
export function useRemoveExample(noteId: string) {
  const cache = useQueryClient();
  return useSingleMutation({
    mutationFn: (example: NoteRelatedExample) => deletedOrGone(removeExample(noteId, example)),
    // The examples are named as a whole family, the sources for this one note; the learning
    // collections are refreshed alongside.
    onSuccess: () =>
      Promise.all([
        invalidateFamilies(cache, ["note-related-examples", ["note-sources", "vocabulary", noteId]]),
        invalidateLearningCollections(cache),
      ]),
  });
}
