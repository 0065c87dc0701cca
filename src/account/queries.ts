/*
 * Reads the membership of the signed-in user and reads it again at the interval that the balance
 * polling sets. The user id is part of what makes the key, and without one nothing is requested.
 */
import { queryOptions, useQuery } from "@tanstack/react-query";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useBalancePolling } from "@/server/credits/queries";
import { useUserId } from "@/server/session/use-user-id";
import { trpcClient } from "@/server/transport/procedure-client";
import { membershipSchema } from "./membership";

const membershipQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.credits("membership", userId),
    // A reply of another shape makes parse throw, so it ends as a query error and not as wrong
    // data.
    queryFn: async ({ signal }) =>
      membershipSchema.parse(await trpcClient.billing.membership.query(undefined, { signal })),
    enabled: userId !== undefined,
  });

export const useMembershipQuery = () =>
  useQuery({ ...membershipQuery(useUserId()), refetchInterval: useBalancePolling() });
