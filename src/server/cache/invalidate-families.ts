import type { QueryClient } from "@tanstack/react-query";
import { type MobileFamily, mobileFamilyKey } from "./query-keys";

export type MobileFamilies = (MobileFamily | [MobileFamily, ...string[]])[];

/** Reaches every key that begins with one of these. Resolves when the data on screen is new. */
export async function invalidateFamilies(queryClient: QueryClient, families: MobileFamilies) {
  await Promise.all(
    families.map((family) =>
      queryClient.invalidateQueries({
        queryKey: typeof family === "string" ? mobileFamilyKey(family) : mobileFamilyKey(...family),
      }),
    ),
  );
}
