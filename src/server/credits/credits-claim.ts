import { mutationOptions, type Query, type QueryClient } from "@tanstack/react-query";
import type { MobileClaimDailyCreditsResult, MobileDailyCreditClaim } from "./credits-records";

/** Every credit figure lies below this key: after work that may have been charged, invalidate it. */
export const mobileCreditKey = ["mobile", "billing", "credits"] as const;
export const dailyClaimKey = (userId: string | undefined) => [...mobileCreditKey, "daily-claim", userId];

/** Claims today's credits. An answer that arrives after a sign-out or for another account changes nothing. */
export function claimDailyCreditsOptions(
  cache: QueryClient,
  userId: string | undefined,
  claim: () => Promise<MobileClaimDailyCreditsResult>,
) {
  const queryKey = dailyClaimKey(userId);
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
      cache.setQueryData<MobileDailyCreditClaim>(queryKey, claimed);
      await Promise.all([
        cache.invalidateQueries({ queryKey: [...mobileCreditKey, "wallet"] }),
        cache.invalidateQueries({ queryKey: [...mobileCreditKey, "history"] }),
      ]);
    },
    async onError(_error, _input, shown) {
      if (stillThere(shown)) await cache.invalidateQueries({ queryKey, exact: true });
    },
  });
}
