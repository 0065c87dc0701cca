/**
 * For what other devices change, too: each opening of its screen or sheet asks again, and shows what is known until
 * then. Not for a query that the rows of a list use, since every row would ask.
 */
export const readAnew = { staleTime: 0, refetchOnMount: "always" } as const;
