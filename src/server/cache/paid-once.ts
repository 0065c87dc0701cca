/**
 * For what costs credits each time the server is asked: no refresh, no remount and no repetition asks again, and the
 * answer stays as long as the app runs. Only the learner's own press does, through `refetch`: an invalidation passes
 * such a query by.
 */
export const paidOnce = {
  staleTime: "static",
  gcTime: Number.POSITIVE_INFINITY,
  retry: false,
  retryOnMount: false,
} as const;
