import type { QueryClient } from "@tanstack/react-query";
import { type MobileFamily, mobileFamilyKey } from "./query-keys";

export type MobileFamilies = (MobileFamily | [MobileFamily, ...string[]])[];

/** Reaches every key that begins with one of these. Resolves when the data on screen is new. */
export async function invalidateFamilies(queryClient: QueryClient, families: MobileFamilies) {
  await Promise.all(
    families.map((family) => {
      const queryKey = typeof family === "string" ? mobileFamilyKey(family) : mobileFamilyKey(...family);
      // A read that began before the change would pass for a new one. Those on screen begin anew below.
      void queryClient.cancelQueries({ queryKey, type: "inactive" });
      return queryClient.invalidateQueries({ queryKey });
    }),
  );
}
