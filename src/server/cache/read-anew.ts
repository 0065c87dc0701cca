import type { QueryState } from "@tanstack/react-query";

/** For a list that a change made elsewhere in the app has marked while it was closed. */
export const readIfChanged = {
  refetchOnMount: ({ state }: { state: Pick<QueryState, "isInvalidated"> }) => state.isInvalidated,
};

/**
 * For what other devices change, too: each opening of its screen or sheet asks again, and shows what is known until
 * then. By default an opening does not ask. Not for a query that the rows of a list use, since every row would ask.
 */
export const readAnew = { staleTime: 0, refetchOnMount: "always" } as const;
