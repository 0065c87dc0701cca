import type { QueryClient } from "@tanstack/react-query";

/** Each key stands behind "mobile" and reaches all that begins with it. Resolves when the data on screen is new. */
export async function invalidateFamilies(queryClient: QueryClient, keys: (string | string[])[]) {
  await Promise.all(
    keys.map((key) => queryClient.invalidateQueries({ queryKey: ["mobile", ...[key].flat()] })),
  );
}
