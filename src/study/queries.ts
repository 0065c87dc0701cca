import {
  infiniteQueryOptions,
  queryOptions,
  useInfiniteQuery,
  useMutation,
  useQueryClient,
} from "@tanstack/react-query";
import { z } from "zod";
import { deviceTimeZone } from "@/model/statistics-input";
import { wordbookKeySchema } from "@/model/wordbooks";
import { invalidateStudyData } from "@/server/cache/invalidation";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { trpcClient } from "@/server/transport/procedure-client";
import { type CardDetailsInput, cardDetailsSchema } from "./card-details";
import { fsrsStatisticsSchema } from "./fsrs-statistics";
import { reviewServer } from "./review-server";

export const studyServer = reviewServer(trpcClient);

/** What study views read of the learning preferences. */
const studySetupSchema = z.looseObject({
  reviewTimeZoneInitialized: z.boolean(),
  /** A change of time zone that is still to come. */
  timeZoneTransition: z.looseObject({ effectiveAt: z.string() }).nullish().catch(null),
});

/** Days begin and end by the learner's time zone, so the server has to know it before it counts anything. */
async function loadStudySetup(signal: AbortSignal) {
  const { wordbooks, review } = trpcClient;
  const setup = studySetupSchema.parse(await wordbooks.learningPreferences.query(undefined, { signal }));
  if (setup.reviewTimeZoneInitialized) return setup;
  const timeZone = deviceTimeZone() ?? "Asia/Shanghai";
  return studySetupSchema.parse(await review.initializeTimeZone.mutate({ timeZone }));
}

export const studySetupQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.studySetup(userId),
    queryFn: ({ signal }) => loadStudySetup(signal),
    enabled: userId !== undefined,
    staleTime: Number.POSITIVE_INFINITY,
  });

export const studyPlanQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.studyPlan(userId),
    queryFn: ({ signal }) => studyServer.queue({}, signal),
  });

export const fsrsStatisticsQuery = (userId: string | undefined, days: 7 | 30) =>
  queryOptions({
    queryKey: mobileQueryKeys.fsrsStatistics(userId, days),
    queryFn: async ({ signal }) =>
      fsrsStatisticsSchema.parse(await trpcClient.statistics.fsrs.query({ days }, { signal })),
  });

/** A book that this app does not know yet counts as none: the learner can choose another. */
const selectionSchema = z.looseObject({ wordbookKey: wordbookKeySchema.nullish().catch(null) });

export const wordbookSelectionQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.wordbookSelection(userId),
    queryFn: async () => selectionSchema.parse(await trpcClient.wordbooks.selection.query()),
    enabled: userId !== undefined,
  });

const cardDetailsQuery = (userId: string | undefined, input: CardDetailsInput) =>
  infiniteQueryOptions({
    queryKey: [...mobileQueryKeys.dictionaryCard, userId, input],
    queryFn: async ({ pageParam: page }) =>
      cardDetailsSchema.parse(await trpcClient.dictionary.cardDetails.query({ ...input, page })),
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
    enabled: userId !== undefined,
  });

/** The surroundings of a word. Its forms and roots come with the first page, further pages bring contexts alone. */
export function useCardDetails({ sourceSentence, ...word }: CardDetailsInput) {
  const userId = useUserId();
  const input = { ...word, sourceSentence: sourceSentence || undefined };
  const details = useInfiniteQuery(cardDetailsQuery(userId, input));
  useStudyRefresh(details.refetch, userId !== undefined);
  return details;
}

/** Each save settles once the card shows the word. */
export function useSaveRelatedWord(onSettled: (dictionaryEntryId: string, error: Error | null) => void) {
  const cache = useQueryClient();
  // biome-ignore lint/plugin: a word does not wait for the one saved before it
  return useMutation({
    mutationFn: (dictionaryEntryId: string): Promise<unknown> =>
      trpcClient.vocabulary.saveDictionaryEntry.mutate({ dictionaryEntryId, onlyIfMissing: true }),
    onSuccess: () =>
      Promise.all([
        cache.invalidateQueries({ queryKey: mobileQueryKeys.dictionaryCard }),
        invalidateStudyData(cache),
      ]),
    onSettled: (_, error, dictionaryEntryId) => onSettled(dictionaryEntryId, error),
  });
}
