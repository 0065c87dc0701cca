import type { UseQueryResult } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { DataState } from "@/ui/data-state";

type Props<Data> = {
  query: UseQueryResult<Data>;
  /** Chinese copy. */
  loading: string;
  failed: string;
  children: (data: Data) => ReactNode;
};

/** Credit figures are shown while they are known to be true: an old balance after a failed refresh is none. */
export function CreditQuery<Data>({ query, loading, failed, children }: Props<Data>) {
  if (query.isSuccess) return children(query.data);
  const detail = "积分按账号同步。";
  return query.isPending ? (
    <DataState loading title={loading} />
  ) : (
    <DataState title={failed} detail={detail} onRetry={() => void query.refetch()} />
  );
}
