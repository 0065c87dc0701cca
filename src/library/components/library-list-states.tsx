import { DataState } from "@/ui/data-state";
import { LoadMore } from "@/ui/load-more";
import { loadNextPage } from "@/ui/paged-list";
import type { useMobileLibraryQuery } from "../queries";

type LibraryQuery = ReturnType<typeof useMobileLibraryQuery>;

type EmptyLibraryProps = {
  query: LibraryQuery;
  /** The pages loaded so far hold nothing that fits, and further ones are asked for. */
  searching: boolean;
};

export function EmptyLibrary({ query, searching }: EmptyLibraryProps) {
  if (query.isLoading)
    return <DataState loading skeleton="list" title="正在加载资料" detail="正在同步当前筛选结果。" />;
  if (query.isFetchNextPageError)
    return (
      <DataState
        title="后续内容加载失败"
        detail="已加载的内容会保留，请重试。"
        onRetry={() => void loadNextPage(query)}
      />
    );
  if (query.isError)
    return (
      <DataState
        title="资料加载失败"
        detail="请检查网络、API 服务和登录状态。"
        onRetry={() => void query.refetch()}
      />
    );
  if (searching)
    return <DataState loading skeleton="list" title="正在查找匹配内容" detail="继续读取后续页。" />;
  return <DataState title="这里还没有内容" detail="换个筛选条件再试试。" />;
}

/** What stands below the loaded rows: more of them, or the way to get them. */
export function LibraryFooter({ query, empty }: { query: LibraryQuery; empty: boolean }) {
  if (query.isFetchingNextPage)
    return <DataState loading skeleton="compact" title="正在加载更多" detail="正在继续读取资料库内容。" />;
  // An empty list offers the retry in its middle.
  if (empty && query.isFetchNextPageError) return null;
  return <LoadMore list={query} />;
}
