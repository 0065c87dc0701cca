import {
  mutationOptions,
  type QueryClient,
  queryOptions,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { holdsChange } from "@/model/changed-fields";
import {
  type LearningPreferencesSnapshot,
  type LearningPreferencesUpdate,
  learningPreferencesSnapshotSchema,
} from "@/model/learning-preferences-records";
import { invalidateFamilies } from "../cache/invalidate-families";
import { invalidateLearningSettings } from "../cache/invalidation";
import { mobileLearningPreferencesKey } from "../cache/query-keys";
import { readAnew } from "../cache/read-anew";
import { useSingleMutation } from "../cache/use-single-mutation";
import { useOnboardingSession } from "../session/use-onboarding-session";
import { answeredOrDone } from "../transport/outcomes";
import { trpcClient } from "../transport/procedure-client";

const readPreferences = async () =>
  learningPreferencesSnapshotSchema.parse(await trpcClient.wordbooks.learningPreferences.query());

export const preferencesQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: [...mobileLearningPreferencesKey, userId],
    queryFn: readPreferences,
    ...readAnew,
  });

export function useMobileLearningPreferencesQuery(enabled = true) {
  const userId = useOnboardingSession(enabled).data?.user.id;
  return useQuery({ ...preferencesQuery(userId), enabled: enabled && userId !== undefined });
}

export function useDeferOnboardingMutation() {
  const queryClient = useQueryClient();
  const userId = useOnboardingSession().data?.user.id;
  return useSingleMutation({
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

/**
 * Saves only what changed. A field that is a list or a record of its own is saved whole: there a function lays the
 * change over the newest preferences, which another device may have saved.
 */
type PreferencesChange =
  LearningPreferencesUpdate | ((newest: LearningPreferencesSnapshot) => LearningPreferencesUpdate);

const preferencesSave = (queryClient: QueryClient, onAnswer?: () => void) =>
  mutationOptions({
    mutationFn: async (change: PreferencesChange): Promise<unknown> => {
      const update = typeof change === "function" ? change(await readPreferences()) : change;
      return answeredOrDone(
        trpcClient.wordbooks.updateLearningPreferences.mutate(update),
        readPreferences,
        (saved) => holdsChange(saved, update),
      );
    },
    onSuccess() {
      onAnswer?.();
      return Promise.all([
        invalidateLearningSettings(queryClient),
        // The plan and the queue follow the preferences.
        invalidateFamilies(queryClient, ["fsrs-setup", "review"]),
      ]);
    },
  });

export const useUpdateLearningPreferencesMutation = () =>
  useSingleMutation(preferencesSave(useQueryClient()));

/** `onAnswer` is called once a choice is saved. The mutation itself settles later, with all that follows from it. */
export const useSaveInterestsMutation = (onAnswer: () => void) =>
  // biome-ignore lint/plugin: the next choice need not wait until every list that follows the interests is new
  useMutation(preferencesSave(useQueryClient(), onAnswer));
