import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useSyncExternalStore } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { mobileQueryKeys } from "../cache/query-keys";
import { readAnew } from "../cache/read-anew";
import { useSingleMutation } from "../cache/use-single-mutation";
import { useUserId } from "../session/use-user-id";
import { trpcClient } from "../transport/procedure-client";
import { createDailyClaim } from "./credits-claim";
import {
  mobileClaimDailyCreditsResultSchema,
  mobileCreditHistorySchema,
  mobileCreditOperationSchema,
  mobileCreditRatesSchema,
  mobileCreditWalletSchema,
  mobileDailyCreditClaimSchema,
  mobileImportQuotesSchema,
} from "./credits-records";

export const creditPageSize = 10;
const balanceRefreshMs = 30_000;
const importRefreshMs = 5000;
const operationRefreshMs = 1000;

/** Work that is under way changes the figures at any time. Behind another screen nobody reads them. */
export const useBalanceRefresh = () => useIsFocused() && balanceRefreshMs;

const creditRatesQuery = queryOptions({
  queryKey: mobileQueryKeys.credits("rates"),
  queryFn: async () => mobileCreditRatesSchema.parse(await trpcClient.billing.rates.query()),
  ...readAnew,
});

export const useMobileCreditRates = () =>
  useQuery({ ...creditRatesQuery, refetchInterval: useBalanceRefresh() });

export const readCreditWallet = async () =>
  mobileCreditWalletSchema.parse(await trpcClient.billing.wallet.query());

const creditWalletQuery = queryOptions({
  queryKey: mobileQueryKeys.credits("wallet"),
  queryFn: readCreditWallet,
});

export const useMobileCreditWallet = (enabled = true) =>
  useQuery({ ...creditWalletQuery, enabled, refetchInterval: useBalanceRefresh() });

const creditHistoryQuery = (page: number) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("history", page),
    queryFn: async () =>
      mobileCreditHistorySchema.parse(
        await trpcClient.billing.transactions.query({ page, limit: creditPageSize }),
      ),
  });

export const useMobileCreditHistory = (page: number) =>
  useQuery({ ...creditHistoryQuery(page), refetchInterval: useBalanceRefresh() });

const creditOperationQuery = (id: string | null) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("operation", id),
    queryFn: async () => {
      if (id === null) throw new Error("No credit operation selected.");
      return mobileCreditOperationSchema.parse(await trpcClient.billing.operation.query({ id }));
    },
    enabled: id !== null,
    // Each reply of a conversation shows what it cost, and each new one has the credit figures read anew: not these.
    staleTime: ({ state }) => (state.data?.status === "settled" ? "static" : 0),
  });

/** What one piece of paid work really cost; asked again until it is settled. */
export function useMobileCreditOperation(id: string | null) {
  const focused = useIsFocused();
  return useQuery({
    ...creditOperationQuery(id),
    refetchInterval: ({ state }) => focused && state.data?.status === "running" && operationRefreshMs,
  });
}

const unfinished = ["measuring", "quoted", "running"];

const importQuotesQuery = (page: number) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("import-quotes", page),
    queryFn: async ({ signal }) =>
      mobileImportQuotesSchema.parse(
        await trpcClient.billing.importQuotes.query({ page, limit: creditPageSize }, { signal }),
      ),
    refetchOnMount: true,
    refetchInterval: ({ state }) =>
      state.data?.list.some(({ item }) => unfinished.includes(item.status)) === true && importRefreshMs,
  });

export function useMobileImportQuotes(page: number, enabled: boolean) {
  const active = useSyncExternalStore(subscribeAppActive, isAppActive);
  return useQuery({ ...importQuotesQuery(page), enabled: enabled && active });
}

const { dailyClaimQuery, claimDailyCreditsOptions } = createDailyClaim({
  read: async (signal) =>
    mobileDailyCreditClaimSchema.parse(await trpcClient.billing.dailyClaim.query(undefined, { signal })),
  claim: async () =>
    mobileClaimDailyCreditsResultSchema.parse(await trpcClient.billing.claimDailyCredits.mutate()),
});

export const useMobileDailyCreditClaim = () => useQuery(dailyClaimQuery(useUserId()));

export const useMobileClaimDailyCredits = () =>
  useSingleMutation(claimDailyCreditsOptions(useQueryClient(), useUserId()));
