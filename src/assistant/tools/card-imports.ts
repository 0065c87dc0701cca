import { queryOptions, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { zavQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { usePolling } from "@/server/cache/use-polling";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { trpcClient } from "@/server/transport/procedure-client";
import type { ZavBaiduImportInput } from "../records/tool-baidu";

/** The call whose card it is. The server keeps under it what the card has imported. */
export type ImportCard = NonNullable<ZavBaiduImportInput["card"]>;

export const failedFilesSchema = z.array(z.object({ fsId: z.string(), message: z.string() }));

const cardImportsSchema = z.object({
  /** What has become of the files. */
  rows: listOf(
    z.object({ id: z.string(), title: z.string(), status: z.string(), href: z.string().nullish() }),
  ),
  /** The requests. One that could not be read must not count as none: its files would be paid for again. */
  receipts: z.array(
    z.object({
      fsIds: z.array(z.string()),
      state: z.string(),
      createdAt: z.number().nullish(),
      outcome: z.object({ failedFiles: failedFilesSchema }).nullish(),
    }),
  ),
});
/** With the moment that they were read at: an answer becomes overdue although nothing else changes. */
type CardImports = z.infer<typeof cardImportsSchema> & { readAt: number };
type Receipt = CardImports["receipts"][number];

const pollMs = 3000;
const answerWithinMs = 120_000;

const isPending = ({ state }: Receipt) => state === "pending";
/** After so long without a word from the server asking on is no use, and neither is keeping the other files waiting. */
const isOverdue = (receipt: Receipt, now: number) =>
  isPending(receipt) && now - (receipt.createdAt ?? 0) >= answerWithinMs;
const isAwaited = (receipt: Receipt, now: number) => isPending(receipt) && !isOverdue(receipt, now);

export const isUnderWay = ({ status }: CardImports["rows"][number]) =>
  status === "queued" || status === "processing";

export const cardImportsQuery = (userId: string | undefined, card: ImportCard) =>
  queryOptions({
    queryKey: zavQueryKeys.baiduImports(userId, card),
    queryFn: async ({ signal }): Promise<CardImports> => {
      const reply = await trpcClient.storageConnections.zavBaiduCardImports.query(card, { signal });
      return { ...cardImportsSchema.parse(reply), readAt: Date.now() };
    },
    ...readAnew,
  });

function hasNewsToCome(imports?: CardImports) {
  if (!imports) return false;
  return imports.rows.some(isUnderWay) || readReceipts(imports).isAwaited;
}

export function useCardImports(userId: string | undefined, card: ImportCard, enabled: boolean) {
  const imports = useQuery({
    ...cardImportsQuery(userId, card),
    enabled: enabled && userId !== undefined,
    refetchInterval: usePolling(pollMs, hasNewsToCome),
  });
  // A conversation may hold many cards: of those that are settled none asks again.
  useStudyRefresh(() => hasNewsToCome(imports.data) && imports.refetch());
  return imports;
}

/** What the receipts say of all the card's requests. */
export function readReceipts({ receipts, readAt }: Pick<CardImports, "receipts" | "readAt">) {
  const failuresOf = ({ outcome }: Receipt) => outcome?.failedFiles ?? [];
  return {
    isAwaited: receipts.some((receipt) => isAwaited(receipt, readAt)),
    isOverdue: receipts.some((receipt) => isOverdue(receipt, readAt)),
    isUnknown: receipts.some(({ state }) => state === "unknown"),
    /** The latest of each file. */
    failures: [...new Map(receipts.flatMap(failuresOf).map((failure) => [failure.fsId, failure])).values()],
    /** Files that are being imported, or have been. */
    accepted: receipts.flatMap((receipt) =>
      receipt.fsIds.filter((fsId) => !failuresOf(receipt).some((failure) => failure.fsId === fsId)),
    ),
  };
}
