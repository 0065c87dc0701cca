/*
 * Reads and changes the learner's wordbooks through the tRPC client. Queries turn raw replies into
 * this app's records before anything reaches a screen: the settings query joins three replies into
 * one, while the entries query walks through one wordbook page by page. Both updates parse their
 * wordbook key first and, on success, hand the query client to `invalidateLearningSettings`.
 */
import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import type { LearningStatus } from "@/model/learning-status";
import { listFrom } from "@/model/record-fields";
import { wordbookKeySchema } from "@/model/wordbooks";
import { invalidateLearningSettings } from "../cache/invalidation";
import { type MobilePage, nextPageForResults } from "../cache/paging";
import { mobileQueryKeys } from "../cache/query-keys";
import { readAnew } from "../cache/read-anew";
import { useLongList } from "../cache/use-long-list";
import { useSingleMutation } from "../cache/use-single-mutation";
import { trpcClient } from "../transport/procedure-client";
import { pageSize } from "./list-requests";
import { type MobileWordbookEntry, mapWordbookEntry, mapWordbookSettings } from "./wordbook-records";

async function loadWordbookSettings() {
  // The three requests run side by side. If one fails, the whole load fails, so the mapping never
  // gets a partial set.
  const [catalogue, selection, preferences] = await Promise.all([
    trpcClient.wordbooks.list.query(),
    trpcClient.wordbooks.selection.query(),
    trpcClient.wordbooks.learningPreferences.query(),
  ]);
  return mapWordbookSettings(catalogue, selection, preferences);
}

const wordbookSettingsQuery = queryOptions({
  queryKey: mobileQueryKeys.wordbookSettings,
  queryFn: loadWordbookSettings,
  ...readAnew,
});

export const useMobileWordbookSettingsQuery = () => useQuery(wordbookSettingsQuery);

export type WordbookSort = "frequency" | "bnc" | "collins" | "frq" | "alphabetical";

type EntriesChoice = {
  /** Empty: all of them. */
  learningStatuses: readonly LearningStatus[];
  sort: WordbookSort;
  /**
   * Undefined while no wordbook is known; the entries query then stays disabled.
   */
  wordbookKey: string | undefined;
  /** The learner's own language, for the translations. */
  targetLanguage?: string;
};

async function loadWordbookEntriesPage(
  { learningStatuses, sort, wordbookKey, targetLanguage }: EntriesChoice,
  page: number,
): Promise<MobilePage<MobileWordbookEntry>> {
  // An empty status list goes out as undefined, which means no filter. The key is parsed while the
  // arguments are built, so one that the schema refuses rejects the load before a request is made.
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

export const useMobileWordbookEntriesQuery = (choice: EntriesChoice) => {
  const { wordbookKey, sort, learningStatuses, targetLanguage } = choice;
  // The key names all four fields of the choice because the loader sends all four. With one left
  // out, two different choices would share a cached list.
  return useLongList({
    queryKey: mobileQueryKeys.wordbookEntries(wordbookKey, sort, learningStatuses, targetLanguage),
    name: `wordbook ${wordbookKey}`,
    load: (page) => loadWordbookEntriesPage(choice, page),
    enabled: Boolean(wordbookKey),
  });
};

/** Null chooses no wordbook. */
export function useUpdateWordbookSelectionMutation() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    // Being async, it turns a failed parse into a rejected mutation instead of a synchronous
    // throw. Null passes, unlike in the entry update below.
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
  return useSingleMutation({
    mutationFn: async ({ entryId, learningStatus, wordbookKey }: WordbookEntryUpdate): Promise<unknown> =>
      trpcClient.wordbooks.updateProgress.mutate({
        entryId,
        learningStatus,
        wordbookKey: wordbookKeySchema.parse(wordbookKey),
      }),
    onSuccess: () => invalidateLearningSettings(queryClient),
  });
}
