/*
 * Defines the two requests behind the first questions of a general conversation, each cached under
 * a key with the user's id. Neither is retried: a failure just leaves its question out.
 */
import { queryOptions } from "@tanstack/react-query";
import { learningPreferencesSnapshotSchema } from "@/model/learning-preferences-records";
import { listFrom } from "@/model/record-fields";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { mapHistoryItem } from "@/server/data/content-records";
import { trpcClient } from "@/server/transport/procedure-client";

/**
 * Only these three fields are checked, so the rest of the preferences can't make the parse fail.
 */
const profileSchema = learningPreferencesSnapshotSchema.pick({
  currentCefrLevel: true,
  interestTags: true,
  dailyLearningMinutes: true,
});

/** What of the learner's profile the first questions are fitted to. */
export const starterProfileQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("starter-profile", userId),
    queryFn: async ({ signal }) =>
      profileSchema.parse(await trpcClient.wordbooks.learningPreferences.query(undefined, { signal })),
    retry: false,
    ...readAnew,
  });

/** The title of the material that the learner opened last. */
export const starterHistoryQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("starter-history", userId),
    queryFn: async ({ signal }) => {
      const reply = await trpcClient.libraryHistory.list.query({ page: 1, limit: 1 }, { signal });
      // An empty history has no first item and ends as null, because TanStack Query treats
      // undefined from a query function as an error.
      return mapHistoryItem(listFrom(reply)[0])?.title ?? null;
    },
    retry: false,
    ...readAnew,
  });
