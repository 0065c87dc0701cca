/*
 * Gives components the credit data of the server as hooks: rates, wallet, history, single
 * operations, import quotes and the daily claim. Each answer passes through its schema inside the
 * query or mutation function, so a malformed one becomes an error and never enters the cache. The
 * hooks differ mainly in how they stay current: at a steady interval, while something is
 * unfinished, or when the screen comes into view.
 */
import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { mobileQueryKeys } from "../cache/query-keys";
import { readAnew } from "../cache/read-anew";
import { usePolling } from "../cache/use-polling";
import { useSingleMutation } from "../cache/use-single-mutation";
import { useStudyRefresh } from "../cache/use-study-refresh";
import { useUserId } from "../session/use-user-id";
import { trpcClient } from "../transport/procedure-client";
import { createDailyClaim } from "./credits-claim";
import {
  type MobileCreditOperation,
  type MobileImportQuotes,
  mobileClaimDailyCreditsResultSchema,
  mobileCreditHistorySchema,
  mobileCreditOperationSchema,
  mobileCreditRatesSchema,
  mobileCreditWalletSchema,
  mobileDailyCreditClaimSchema,
  mobileImportQuotesSchema,
} from "./credits-records";

/**
 * Not part of the query keys below, so it must stay the same for all callers: two sizes would
 * share one cache entry.
 */
export const creditPageSize = 10;
const balanceRefreshMs = 30_000;
const importRefreshMs = 5000;
const operationRefreshMs = 1000;

/** Work that is under way changes the figures at any time. */
export const useBalancePolling = () => usePolling(balanceRefreshMs);

const creditRatesQuery = queryOptions({
  queryKey: mobileQueryKeys.credits("rates"),
  queryFn: async () => mobileCreditRatesSchema.parse(await trpcClient.billing.rates.query()),
  ...readAnew,
});

export const useMobileCreditRates = (enabled = true) =>
  useQuery({ ...creditRatesQuery, enabled, refetchInterval: useBalancePolling() });

export const readCreditWallet = async () =>
  mobileCreditWalletSchema.parse(await trpcClient.billing.wallet.query());

const creditWalletQuery = queryOptions({
  queryKey: mobileQueryKeys.credits("wallet"),
  queryFn: readCreditWallet,
});

export const useMobileCreditWallet = (enabled = true) =>
  useQuery({ ...creditWalletQuery, enabled, refetchInterval: useBalancePolling() });

/**
 * The page is part of the key, so each page is cached and polled on its own.
 */
const creditHistoryQuery = (page: number) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("history", page),
    queryFn: async () =>
      mobileCreditHistorySchema.parse(
        await trpcClient.billing.transactions.query({ page, limit: creditPageSize }),
      ),
  });

export const useMobileCreditHistory = (page: number) =>
  useQuery({ ...creditHistoryQuery(page), refetchInterval: useBalancePolling() });

const creditOperationQuery = (id: string | null) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("operation", id),
    queryFn: async () => {
      // The enabled flag below holds back automatic fetches, but a direct call of refetch still
      // gets here.
      if (id === null) throw new Error("No credit operation selected.");
      return mobileCreditOperationSchema.parse(await trpcClient.billing.operation.query({ id }));
    },
    enabled: id !== null,
    // Each reply of a conversation shows what it cost, and each new one has the credit figures read anew: not these.
    staleTime: ({ state }) => (state.data?.status === "settled" ? "static" : 0),
  });

/**
 * No data yet counts as not running.
 */
const isRunning = (operation?: MobileCreditOperation) => operation?.status === "running";

/** What one piece of paid work really cost; asked again until it is settled. */
export const useMobileCreditOperation = (id: string | null) =>
  useQuery({ ...creditOperationQuery(id), refetchInterval: usePolling(operationRefreshMs, isRunning) });

/**
 * The other statuses, completed, failed and cancelled, are final and need no polling.
 */
const unfinished = ["measuring", "quoted", "running"];
/**
 * One unfinished import is enough to keep its whole page polled; an empty or absent page is not.
 */
const hasUnfinished = (quotes?: MobileImportQuotes) =>
  quotes?.list.some(({ item }) => unfinished.includes(item.status)) ?? false;

const importQuotesQuery = (page: number) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("import-quotes", page),
    // The signal lets a cancelled query abort its request, such as one replaced by a newer
    // refetch.
    queryFn: async ({ signal }) =>
      mobileImportQuotesSchema.parse(
        await trpcClient.billing.importQuotes.query({ page, limit: creditPageSize }, { signal }),
      ),
  });

export function useMobileImportQuotes(page: number, enabled = true) {
  const quotes = useQuery({
    ...importQuotesQuery(page),
    enabled,
    refetchInterval: usePolling(importRefreshMs, hasUnfinished),
  });
  // The flag is needed here too, because refetch ignores the query's own enabled option and would
  // ask the server regardless.
  useStudyRefresh(quotes.refetch, enabled);
  return quotes;
}

/**
 * Created once for the module, so that the two hooks below work on the same key.
 */
const { dailyClaimQuery, claimDailyCreditsOptions } = createDailyClaim({
  read: async (signal) =>
    mobileDailyCreditClaimSchema.parse(await trpcClient.billing.dailyClaim.query(undefined, { signal })),
  // Takes no signal, unlike the read: a claim that was sent is left to finish.
  claim: async () =>
    mobileClaimDailyCreditsResultSchema.parse(await trpcClient.billing.claimDailyCredits.mutate()),
});

/**
 * The user id is part of the key, so accounts do not share an entry; without a user the query is
 * disabled.
 */
export const useMobileDailyCreditClaim = () => useQuery(dailyClaimQuery(useUserId()));

/**
 * Must take its user id from the same source as the reading hook, or the answer would miss the
 * entry on screen.
 */
export const useMobileClaimDailyCredits = () =>
  useSingleMutation(claimDailyCreditsOptions(useQueryClient(), useUserId()));
