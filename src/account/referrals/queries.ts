/*
 * Reads the referral listing page by page and creates the referral link. Server answers pass
 * through zod schemas before a component sees them, and a newly created link invalidates the
 * user's listing.
 */
import { queryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { trpcClient } from "@/server/transport/procedure-client";

/**
 * Sent as the request limit and also used to count the pages, so both must change together.
 */
export const referralPageSize = 10;

/**
 * A malformed nickname, deletion flag or reward becomes undefined instead of failing the row. A
 * wrong `rowKey` or `registeredAt` still does.
 */
const rowSchema = z.looseObject({
  rowKey: z.string(),
  nickname: z.string().nullish().catch(undefined),
  /** The friend's account is gone. */
  deleted: z.boolean().nullish().catch(undefined),
  registeredAt: z.union([z.string(), z.number()]),
  rewardCredits: z.number().nullish().catch(undefined),
});
export type ReferralRow = z.infer<typeof rowSchema>;

const listingSchema = z.looseObject({
  enabled: z.boolean(),
  code: z.string().nullish(),
  /** Over all pages. */
  total: z.number(),
  earnedCredits: z.number(),
  list: listOf(rowSchema),
});

export const referralsQuery = (userId: string, page: number) =>
  queryOptions({
    queryKey: mobileQueryKeys.referrals(userId, page),
    queryFn: async () =>
      listingSchema.parse(await trpcClient.referrals.list.query({ page, limit: referralPageSize })),
    ...readAnew,
  });

const createdSchema = z.object({ code: z.string() });

export function useCreateReferralLink(userId: string) {
  const cache = useQueryClient();
  return useSingleMutation({
    mutationFn: async () => createdSchema.parse(await trpcClient.referrals.createLink.mutate()).code,
    // Nothing is returned here, so the mutation does not wait for the listing to be read again.
    onSuccess: () => {
      void cache.invalidateQueries({ queryKey: mobileQueryKeys.referrals(userId) });
    },
  });
}
