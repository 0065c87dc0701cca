import { queryOptions, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { savedWordsOptions } from "@/dictionary/queries";
import { listOf } from "@/model/list-of";
import { type WordbookKey, wordbookKeySchema } from "@/model/wordbooks";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { usePolling } from "@/server/cache/use-polling";
import { trpcClient } from "@/server/transport/procedure-client";

const wordbookHighlights = z.object({
  wordbookKey: wordbookKeySchema.nullish().catch(null),
  words: listOf(z.object({ normalizedWord: z.string(), entryId: z.string() })),
});

const episodePhrases = z
  .object({
    status: z.enum(["queued", "processing", "succeeded", "failed", "timeout"]),
    phrases: listOf(
      z.object({
        id: z.string(),
        sentence: z.string(),
        subtitleStartTime: z.number(),
        subtitleEndTime: z.number(),
        start: z.int(),
        end: z.int(),
        text: z.string(),
      }),
    ),
  })
  .nullable();
type EpisodePhrases = z.infer<typeof episodePhrases>;

/** The word card uses the same query, so one read after a save serves both. */
export const vocabularyHighlightsQuery = (userId: string | undefined) =>
  queryOptions({ ...savedWordsOptions(), enabled: userId !== undefined });

/** The words of the current wordbook. */
export const wordbookHighlightsQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.subtitleHighlights(userId, "wordbook"),
    queryFn: async ({ signal }) =>
      wordbookHighlights.parse(await trpcClient.wordbooks.highlightIndex.query(undefined, { signal })),
    enabled: userId !== undefined,
  });

/** The phrases that the server finds in an episode, which takes it a while the first time. */
const episodePhrasesQuery = (userId: string | undefined, episodeId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.subtitleHighlights(userId, "phrases", episodeId),
    queryFn: async ({ signal }) => {
      if (!episodeId) throw new Error("材料标识缺失。");
      return episodePhrases.parse(await trpcClient.episodePhrases.get.query({ episodeId }, { signal }));
    },
    enabled: userId !== undefined && episodeId !== undefined,
  });

const areSought = (reply?: EpisodePhrases) => reply?.status === "queued" || reply?.status === "processing";

export const useEpisodePhrases = (userId: string | undefined, episodeId: string | undefined) =>
  useQuery({
    ...episodePhrasesQuery(userId, episodeId),
    refetchInterval: usePolling(2_000, areSought),
  });

const masteredReply = z.object({ updatedCount: z.number(), skippedCount: z.number() });

/** Marks words of a wordbook as mastered, 500 at most. */
export const masterWordbookEntries = async (wordbookKey: WordbookKey, entryIds: string[]) =>
  masteredReply.parse(await trpcClient.wordbooks.markEntriesMastered.mutate({ wordbookKey, entryIds }));

/** Marks phrases that the server found in an episode as mastered, 500 at most. */
export const masterEpisodePhrases = async (episodeId: string, occurrenceIds: string[]) =>
  masteredReply.parse(
    await trpcClient.episodePhrases.markCandidatesMastered.mutate({ episodeId, occurrenceIds }),
  );
