/*
 * Reads the learner's episode and document imports as one endless list, and retries or deletes
 * single tasks. Each page asks both servers' lists for the same page number, and the merged result
 * lives in the query cache under the user's id. While a loaded task is pending the list is polled,
 * and a change among the finished ones marks other cached data as stale. Deleting edits that same
 * cached list first and then has the import data refreshed.
 */
import {
  type InfiniteData,
  infiniteQueryOptions,
  useInfiniteQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useEffect } from "react";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { invalidateImportData } from "@/server/cache/invalidation";
import { changeRows, flattenMobilePages } from "@/server/cache/paging";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { usePolling } from "@/server/cache/use-polling";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  canDeletePersonalImport,
  finishedTasksSignature,
  type ImportTask,
  importIsPending,
  importTaskListSchema,
  importTaskName,
  lacksMaterial,
  sortedImportTasks,
} from "./import-tasks";

/** The same page of both kinds of imports: sorted in itself, not against the next one. */
type ImportTaskPage = { items: ImportTask[]; nextPage: number | null };

const pageSize = 20;
const pollMs = 5000;

/**
 * One page number serves both lists, so the longer one decides whether there is more. With totals
 * of 45 and 10, page 2 covers 40 < 45 and leads to page 3; page 3 covers 60 and gives null, which
 * ends the list.
 */
async function loadTaskPage(page: number, signal: AbortSignal): Promise<ImportTaskPage> {
  const input = { page, limit: pageSize };
  const replies = await Promise.all([
    trpcClient.episodeImports.listMine.query(input, { signal }),
    trpcClient.documentImports.listMine.query(input, { signal }),
  ]);
  const lists = replies.map((reply) => importTaskListSchema.parse(reply));
  const total = Math.max(...lists.map((list) => list.total));
  return {
    items: sortedImportTasks(lists.flatMap(({ list }) => list)),
    nextPage: page * pageSize < total ? page + 1 : null,
  };
}

/**
 * The user's id is part of the key, so one account's list is not shown to another on the same
 * device.
 */
const importTasksQuery = (userId: string | undefined) =>
  infiniteQueryOptions({
    queryKey: [...mobileQueryKeys.imports, userId],
    queryFn: ({ pageParam, signal }) => loadTaskPage(pageParam, signal),
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
  });

const hasPending = (data?: InfiniteData<ImportTaskPage>) =>
  flattenMobilePages(data?.pages).some(importIsPending);

/** The learner's imports, kept up to date while any of them is under way and the screen is in view. */
export function useMobileImportTasksQuery(enabled = true) {
  const queryClient = useQueryClient();
  const userId = useUserId();
  const active = enabled && userId !== undefined;
  const query = useInfiniteQuery({
    ...importTasksQuery(userId),
    enabled: active,
    refetchInterval: usePolling(pollMs, hasPending),
  });
  useStudyRefresh(query.refetch, active);

  // The signature is sorted and leaves pending tasks out, so a poll that brings only new progress
  // gives the same string and the effect below stays quiet.
  const finished = finishedTasksSignature(flattenMobilePages(query.data?.pages));
  useEffect(() => {
    // Empty as long as nothing is loaded or no task has finished.
    if (!finished) return;
    void invalidateFamilies(queryClient, [
      "home",
      "library",
      "managed-content",
      "material-search",
      "mine",
      "billing",
    ]);
  }, [finished, queryClient]);
  return query;
}

type ImportTaskAction = { task: ImportTask; action: "retry" | "delete" };

const procedures = { episode: trpcClient.episodeImports, document: trpcClient.documentImports };

async function runTaskAction({ task, action }: ImportTaskAction): Promise<unknown> {
  const { id, kind, status, canRetry } = task;
  const router = procedures[kind];
  if (action === "retry") {
    if (!canRetry) throw new Error("该任务暂不支持重试。");
    return router.retryMine.mutate({ id });
  }
  // Two sorts of task pass: a failed one, and one that succeeded but has no resourceId. One with
  // material is refused before a request is sent.
  if (!canDeletePersonalImport(status) && !lacksMaterial(task)) throw new Error("只能删除失败或超时记录。");
  return deletedOrGone(router.deleteMine.mutate({ id }));
}

export function useImportTaskAction() {
  const queryClient = useQueryClient();
  const userId = useUserId();
  return useSingleMutation({
    mutationFn: runTaskAction,
    onSuccess: (_, { task, action }) => {
      if (action === "delete") {
        const name = importTaskName(task);
        // The row goes at once, without waiting for the refetch. It is matched by kind and id
        // together, as an episode and a document task may share an id.
        queryClient.setQueryData<InfiniteData<ImportTaskPage, number>>(
          importTasksQuery(userId).queryKey,
          (list) => changeRows(list, (row) => (importTaskName(row) === name ? [] : [row])),
        );
      }
      return invalidateImportData(queryClient);
    },
    // Perhaps only the answer was lost, and the server is at work.
    onError: () => void invalidateFamilies(queryClient, ["imports"]),
  });
}
