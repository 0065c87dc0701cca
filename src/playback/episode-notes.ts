/*
 * Defines the queries for the notes saved from one episode: a count per kind, and a paged list.
 * Server answers are parsed with zod before use, and words and sentences are brought to one shape
 * so that a list can draw both alike. Both queries stay idle until there is a user id, which is
 * also part of their cache keys.
 */
import { infiniteQueryOptions, queryOptions } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import type { NotebookItemType } from "@/model/notebook-filters";
import { noteStatisticsSchema } from "@/notebook/queries";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";

export type EpisodeNoteFilter = "all" | "word" | "phrase" | "sentence";
type VocabularyType = "word" | "phrase";

/**
 * Adds up the notes of every status: totals of 3, 2 and 1 give 6, and no statuses give 0. An
 * answer of another shape throws and so fails the query.
 */
const noteTotal = (statistics: unknown) =>
  noteStatisticsSchema.parse(statistics).statusCounts.reduce((sum, { total }) => sum + total, 0);

/** How many notes of each kind were saved from an episode. */
export const episodeNoteCountsQuery = (userId: string | undefined, episodeId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.episodeNoteCounts(userId, episodeId),
    // The three requests run side by side and stand or fall together; one failure leaves no
    // partial counts.
    queryFn: async ({ signal }): Promise<Record<EpisodeNoteFilter, number>> => {
      const { vocabulary, sentences } = trpcClient;
      const ofType = (type: VocabularyType): Promise<unknown> =>
        vocabulary.statistics.query({ filters: { episodeId, type } }, { signal });
      const totals = await Promise.all([
        ofType("word"),
        ofType("phrase"),
        sentences.statistics.query({ filters: { episodeId } }, { signal }),
      ]);
      // The names follow the order of the requests above, so the two must change together. Totals
      // of 4, 2 and 3 give 9 for `all`.
      const [word = 0, phrase = 0, sentence = 0] = totals.map(noteTotal);
      return { all: word + phrase + sentence, word, phrase, sentence };
    },
    enabled: userId !== undefined,
  });

const place = {
  id: z.string(),
  translation: z.string().nullish(),
  /** In seconds. */
  episodeStartTime: z.number().nullish(),
};
const paging = { page: z.number(), limit: z.number(), total: z.number() };

/**
 * Renames the word to `text` and its source sentence to `sentence`, the shape that `sentencesPage`
 * yields as well.
 */
const wordsPage = z.object({
  ...paging,
  list: listOf(
    z
      .object({ ...place, word: z.string(), sourceSentence: z.string().nullish() })
      .transform(({ word, sourceSentence, ...note }) => ({ ...note, text: word, sentence: sourceSentence })),
  ),
});
/**
 * A sentence is its own text, so it has no separate source sentence and gets null.
 */
const sentencesPage = z.object({
  ...paging,
  list: listOf(z.object({ ...place, text: z.string() }).transform((note) => ({ ...note, sentence: null }))),
});

export type EpisodeNote = z.infer<typeof wordsPage>["list"][number];

type EpisodeNoteList = { episodeId: string; kind: NotebookItemType; type?: VocabularyType };

/** What the learner saved from an episode, the newest first. */
export const episodeNotesQuery = (userId: string | undefined, { episodeId, kind, type }: EpisodeNoteList) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.episodeNotes(userId, episodeId, kind, type),
    // `type` narrows vocabulary only; the request for sentences leaves it out.
    queryFn: async ({ pageParam: page, signal }) => {
      const sort = [{ orderBy: "createdAt" as const, order: "desc" as const }];
      const { vocabulary, sentences } = trpcClient;
      return kind === "vocabulary"
        ? wordsPage.parse(
            await vocabulary.list.query({ page, limit: 20, filters: { episodeId, type }, sort }, { signal }),
          )
        : sentencesPage.parse(
            await sentences.list.query({ page, limit: 20, filters: { episodeId }, sort }, { signal }),
          );
    },
    initialPageParam: 1,
    // With 45 notes and a limit of 20, page 1 (20) and page 2 (40) are followed by another, and
    // page 3 (60) ends the list. Exactly 40 notes end at page 2, without an empty page after it.
    getNextPageParam: ({ page, limit, total }) => (page * limit < total ? page + 1 : undefined),
    enabled: userId !== undefined,
  });
