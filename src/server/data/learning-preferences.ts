import { queryOptions, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import {
  type LearningPreferencesUpdate,
  learningPreferencesSnapshotSchema,
} from "@/model/learning-preferences-records";
import { invalidateFamilies } from "../cache/invalidate-families";
import { invalidateLearningSettings } from "../cache/invalidation";
import { mobileLearningPreferencesKey } from "../cache/query-keys";
import { useOnboardingSession } from "../session/use-onboarding-session";
import { trpcClient } from "../transport/procedure-client";

export const preferencesQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: [...mobileLearningPreferencesKey, userId],
    queryFn: async () =>
      learningPreferencesSnapshotSchema.parse(await trpcClient.wordbooks.learningPreferences.query()),
    refetchOnMount: "always",
  });

export function useMobileLearningPreferencesQuery(enabled = true) {
  const userId = useOnboardingSession(enabled).data?.user.id;
  return useQuery({ ...preferencesQuery(userId), enabled: enabled && userId !== undefined });
}

export function useDeferOnboardingMutation() {
  const queryClient = useQueryClient();
  const userId = useOnboardingSession().data?.user.id;
  return useMutation({
    mutationFn: async () =>
      learningPreferencesSnapshotSchema.parse(await trpcClient.wordbooks.deferOnboarding.mutate()),
    // The reply belongs to who asked, even if another account has signed in since.
    onMutate: () => preferencesQuery(userId).queryKey,
    async onSuccess(snapshot, _, queryKey) {
      // A load that began earlier would bring "pending" back, and the gate the learner.
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData(queryKey, snapshot);
    },
  });
}

export function useUpdateLearningPreferencesMutation() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (update: LearningPreferencesUpdate): Promise<unknown> =>
      trpcClient.wordbooks.updateLearningPreferences.mutate(update),
    onSuccess: () =>
      Promise.all([
        invalidateLearningSettings(queryClient),
        // The plan and the queue follow the preferences.
        invalidateFamilies(queryClient, ["fsrs-setup", "review"]),
      ]),
  });
}
