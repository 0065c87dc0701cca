/*
 * Builds the query that reads today's claim and the mutation that makes it, around two server
 * calls given from outside. Both use one query key, so the claim's answer can replace what the
 * query shows. The cache entry found at the start is carried through the mutation, and its end
 * touches the cache only if that same entry is still there.
 */
import { mutationOptions, type Query, type QueryClient, queryOptions } from "@tanstack/react-query";
import { mobileCreditKey, mobileQueryKeys } from "../cache/query-keys";
import { readAnew } from "../cache/read-anew";
import type { MobileClaimDailyCreditsResult, MobileDailyCreditClaim } from "./credits-records";

type ClaimServer = {
  read: (signal: AbortSignal) => Promise<MobileDailyCreditClaim>;
  claim: () => Promise<MobileClaimDailyCreditsResult>;
};

export function createDailyClaim({ read, claim }: ClaimServer) {
  const dailyClaimQuery = (userId: string | undefined) =>
    queryOptions({
      queryKey: mobileQueryKeys.credits("daily-claim", userId),
      queryFn: ({ signal }) => read(signal),
      enabled: userId !== undefined,
      refetchOnWindowFocus: "always",
      ...readAnew,
    });

  /** Claims today's credits. An answer that arrives after a sign-out or for another account changes nothing. */
  function claimDailyCreditsOptions(cache: QueryClient, userId: string | undefined) {
    const { queryKey } = dailyClaimQuery(userId);
    // Returns the Query object itself, not its data: an entry made again under the same key is
    // another object and fails the comparison. Without an entry at the start, nothing is written
    // or invalidated either.
    const entry = (): Query | undefined => cache.getQueryCache().find({ queryKey });
    /** The cache was not cleared in the meantime. */
    const stillThere = (shown: Query | undefined) => shown !== undefined && shown === entry();

    return mutationOptions({
      mutationKey: queryKey,
      mutationFn: async () => {
        if (!userId) throw new Error("A session is required to claim credits.");
        return claim();
      },
      onMutate: entry,
      async onSuccess(claimed, _input, shown) {
        if (!stillThere(shown)) return;
        cache.setQueryData(queryKey, claimed);
        // Awaited, so the mutation stays pending until the queries in use have been read again.
        await Promise.all([
          cache.invalidateQueries({ queryKey: mobileQueryKeys.credits("wallet") }),
          cache.invalidateQueries({ queryKey: mobileQueryKeys.credits("history") }),
        ]);
      },
      async onError(_error, _input, shown) {
        // Perhaps only the answer was lost, and the credits have come.
        if (stillThere(shown)) await cache.invalidateQueries({ queryKey: mobileCreditKey });
      },
    });
  }
  return { dailyClaimQuery, claimDailyCreditsOptions };
}
