/*
 * Offers the billing calls as React Query hooks: each reply is parsed by its schema before it is
 * cached, so a reply of the wrong shape becomes a query error. Most keys visibly start with
 * mobileCreditKey, and an invalidation of that prefix reaches them together. Balances are polled
 * at a steady pace, while paid work and import quotes are polled only as long as something in the
 * last reply is unfinished.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useSyncExternalStore } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { claimDailyCreditsOptions, dailyClaimKey, mobileCreditKey } from "../credits/credits-claim";
import {
  mobileClaimDailyCreditsResultSchema,
  mobileCreditHistorySchema,
  mobileCreditOperationSchema,
  mobileCreditRatesSchema,
  mobileCreditWalletSchema,
  mobileDailyCreditClaimSchema,
  mobileImportQuotesSchema,
} from "../credits/credits-records";
import { authClient } from "../session/auth-client";
import { trpcClient } from "../transport/procedure-client";

const pageSize = 10;
const balanceRefreshMs = 30_000;
const importRefreshMs = 5000;
const operationRefreshMs = 1000;

/**
 * Undefined while there is no session; the daily claim waits for it.
 */
const useUserId = () => authClient.useSession().data?.user.id;

export const useMobileCreditRates = () =>
  useQuery({
    queryKey: [...mobileCreditKey, "rates"],
    queryFn: async () => mobileCreditRatesSchema.parse(await trpcClient.billing.rates.query()),
    refetchOnMount: "always",
    refetchInterval: balanceRefreshMs,
  });

/**
 * With enabled false neither the first read nor the polling runs, but a refetch called by hand
 * still does.
 */
export const useMobileCreditWallet = (enabled = true) =>
  useQuery({
    queryKey: [...mobileCreditKey, "wallet"],
    queryFn: async () => mobileCreditWalletSchema.parse(await trpcClient.billing.wallet.query()),
    enabled,
    refetchInterval: balanceRefreshMs,
  });

/**
 * The page is part of the key, so each page is cached and refreshed on its own.
 */
export const useMobileCreditHistory = (page: number) =>
  useQuery({
    queryKey: [...mobileCreditKey, "history", page],
    queryFn: async () =>
      mobileCreditHistorySchema.parse(await trpcClient.billing.transactions.query({ page, limit: pageSize })),
    refetchInterval: balanceRefreshMs,
  });

/** What one piece of paid work really cost; asked again until it is settled. */
export const useMobileCreditOperation = (id: string | null) =>
  useQuery({
    queryKey: [...mobileCreditKey, "operation", id],
    queryFn: async () => {
      // The query is disabled for null, but a manual refetch would still get here. The check also
      // narrows the id for the call below.
      if (id === null) throw new Error("No credit operation selected.");
      return mobileCreditOperationSchema.parse(await trpcClient.billing.operation.query({ id }));
    },
    enabled: id !== null,
    // False stops the polling, so it ends with the first status other than "running". Before any
    // data there is nothing to repeat.
    refetchInterval: ({ state }) => state.data?.status === "running" && operationRefreshMs,
  });

const unfinished = ["measuring", "quoted", "running"];

export function useMobileImportQuotes(page: number, enabled: boolean) {
  // Follows the app's state, so that the query is disabled and its polling rests while the app is
  // not active.
  const active = useSyncExternalStore(subscribeAppActive, isAppActive);
  return useQuery({
    queryKey: [...mobileCreditKey, "import-quotes", page],
    queryFn: async ({ signal }) =>
      mobileImportQuotesSchema.parse(
        await trpcClient.billing.importQuotes.query({ page, limit: pageSize }, { signal }),
      ),
    enabled: enabled && active,
    refetchOnMount: true,
    // One unfinished item on this page keeps the whole page polling. Without data the comparison
    // gives false.
    refetchInterval: ({ state }) =>
      state.data?.list.some(({ item }) => unfinished.includes(item.status)) === true && importRefreshMs,
  });
}

export function useMobileDailyCreditClaim() {
  // The user's id is handed to the key, and the query stays disabled until there is one.
  const userId = useUserId();
  return useQuery({
    queryKey: dailyClaimKey(userId),
    queryFn: async ({ signal }) =>
      mobileDailyCreditClaimSchema.parse(await trpcClient.billing.dailyClaim.query(undefined, { signal })),
    enabled: userId !== undefined,
    refetchOnWindowFocus: "always",
  });
}

/**
 * The reply is parsed after the server has answered, so a malformed one fails the mutation
 * although the call itself went through.
 */
const claimDailyCredits = async () =>
  mobileClaimDailyCreditsResultSchema.parse(await trpcClient.billing.claimDailyCredits.mutate());

export const useMobileClaimDailyCredits = () =>
  useMutation(claimDailyCreditsOptions(useQueryClient(), useUserId(), claimDailyCredits));
