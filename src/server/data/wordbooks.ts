import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { wordbookKeySchema } from "@/notebook/wordbooks";
import type { LearningStatus } from "@/study/learning-status";
import { invalidateLearningSettings } from "../invalidation";
import { type MobilePage, nextPageForResults } from "../paging";
import { trpcClient } from "../procedure-client";
import { mobileQueryKeys, mobileStaleTime } from "../query-keys";
import { listFrom } from "../record-fields";
import { type MobileWordbookEntry, mapWordbookEntry, mapWordbookSettings } from "../wordbook-records";
import { pageSize } from "./list-requests";

async function loadWordbookSettings() {
  const [catalogue, selection, preferences] = await Promise.all([
    trpcClient.wordbooks.list.query(),
    trpcClient.wordbooks.selection.query(),
    trpcClient.wordbooks.learningPreferences.query(),
  ]);
  return mapWordbookSettings(catalogue, selection, preferences);
}

export const useMobileWordbookSettingsQuery = () =>
  useQuery({
    queryKey: mobileQueryKeys.wordbookSettings,
    queryFn: loadWordbookSettings,
    staleTime: mobileStaleTime,
    refetchOnMount: "always",
  });

export type WordbookSort = "frequency" | "bnc" | "collins" | "frq" | "alphabetical";

type EntriesChoice = {
  /** Empty: all of them. */
  learningStatuses: readonly LearningStatus[];
  sort: WordbookSort;
  wordbookKey: string | undefined;
  /** The learner's own language, for the translations. */
  targetLanguage?: string;
};

async function loadWordbookEntriesPage(
  { learningStatuses, sort, wordbookKey, targetLanguage }: EntriesChoice,
  page: number,
): Promise<MobilePage<MobileWordbookEntry>> {
  const reply: unknown = await trpcClient.wordbooks.entries.query({
    limit: pageSize,
    learningStatuses: learningStatuses.length > 0 ? [...learningStatuses] : undefined,
    page,
    sort,
    wordbookKey: wordbookKeySchema.parse(wordbookKey),
    targetLanguage,
  });
  return {
    items: listFrom(reply).map(mapWordbookEntry),
    nextPage: nextPageForResults([reply], page, pageSize),
  };
}

export function useMobileWordbookEntriesQuery(choice: EntriesChoice) {
  const { wordbookKey, sort, learningStatuses, targetLanguage } = choice;
  return useInfiniteQuery({
    queryKey: mobileQueryKeys.wordbookEntries(wordbookKey, sort, learningStatuses, targetLanguage),
    queryFn: ({ pageParam }) => loadWordbookEntriesPage(choice, pageParam),
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
    staleTime: mobileStaleTime,
    enabled: Boolean(wordbookKey),
  });
}

/** Null chooses no wordbook. */
export function useUpdateWordbookSelectionMutation() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async (wordbookKey: string | null): Promise<unknown> =>
      trpcClient.wordbooks.updateSelection.mutate({
        wordbookKey: wordbookKeySchema.nullable().parse(wordbookKey),
      }),
    onSuccess: () => invalidateLearningSettings(queryClient),
  });
}

export type WordbookEntryUpdate = { entryId: string; learningStatus: LearningStatus; wordbookKey: string };

export function useUpdateWordbookEntryMutation() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ entryId, learningStatus, wordbookKey }: WordbookEntryUpdate): Promise<unknown> =>
      trpcClient.wordbooks.updateProgress.mutate({
        entryId,
        learningStatus,
        wordbookKey: wordbookKeySchema.parse(wordbookKey),
      }),
    onSuccess: () => invalidateLearningSettings(queryClient),
  });
}
