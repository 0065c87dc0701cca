/*
 * Decides what the word list shows around its rows, all from one query object: a loading, failed
 * or empty notice in place of rows, a retry notice above rows that are already loaded, and the
 * loader for further pages. Whether the query holds data decides which of the two failure notices
 * may appear.
 */
import type { useMobileWordbookEntriesQuery } from "@/server/data/wordbooks";
import { DataState } from "@/ui/data-state";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";

type EntriesProps = { entries: ReturnType<typeof useMobileWordbookEntriesQuery> };

export function EmptyWordbook({ entries }: EntriesProps) {
  if (entries.isLoading) return <DataState loading skeleton="list" title="正在加载词表" />;
  // With data present the failure is left to StaleWords, so that the notice does not appear twice.
  if (entries.isError) return entries.data ? null : <FailedWords entries={entries} />;
  // Neither loading nor failed, yet without data: to say that no word matches would be premature.
  if (!entries.data) return null;
  return <DataState title="没有符合条件的词" detail="换一个掌握状态筛选试试。" />;
}

const FailedWords = ({ entries }: EntriesProps) => (
  <DataState title="词表加载失败" detail="请检查网络后重试。" onRetry={() => void entries.refetch()} />
);

/** Above words that could not be brought up to date. */
export function StaleWords({ entries }: EntriesProps) {
  return entries.data && hasListFailed(entries) ? <FailedWords entries={entries} /> : null;
}

/** Further words come on request only: a book has thousands. */
export const MoreWords = ({ entries }: EntriesProps) => (
  <LoadMore list={entries} failed="后续词表加载失败，重试" />
);
