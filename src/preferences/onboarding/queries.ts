import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { asNumber, asRecord, asString, listFrom } from "@/model/record-fields";
import { wordbookKeySchema } from "@/model/wordbooks";
import { withinLimit } from "@/platform/signals";
import { invalidateStudyData } from "@/server/cache/invalidation";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { preferencesQuery } from "@/server/data/learning-preferences";
import { trpcClient } from "@/server/transport/procedure-client";
import { type OnboardingProgress, onboardingProgressSchema, type Passage } from "./onboarding-progress";
import { passageWords } from "./passage-pieces";
import type { PlacementBooks } from "./placement-rules";
import { sendAnswer } from "./send-answer";
import { storedDraft } from "./stored-draft";

/** An answer of the learner, as the server takes it. */
export type OnboardingAction = Parameters<typeof trpcClient.onboarding.advance.mutate>[0]["action"];

/** After this long the answer counts as lost, and the learner may press again. */
const answerLimit = 20_000;

const progressQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.onboarding(userId),
    queryFn: async ({ signal }) =>
      onboardingProgressSchema.parse(await trpcClient.onboarding.progress.query(undefined, { signal })),
    staleTime: 0,
  });

export const useOnboardingProgress = (userId: string) => useQuery(progressQuery(userId));

const advance = async (answer: { revision: number; action: OnboardingAction }) =>
  onboardingProgressSchema.parse(
    await withinLimit(answerLimit, (signal) => trpcClient.onboarding.advance.mutate(answer, { signal })),
  );

const wordbooksQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.onboardingWordbooks(userId),
    async queryFn({ signal }): Promise<PlacementBooks> {
      const [catalogue, selection] = await Promise.all([
        trpcClient.wordbooks.list.query(undefined, { signal }),
        trpcClient.wordbooks.selection.query(undefined, { signal }),
      ]);
      return {
        books: listFrom(catalogue).flatMap((row) => {
          const { key, label, total } = asRecord(row);
          const known = wordbookKeySchema.safeParse(key).data;
          return known ? [{ key: known, label: asString(label) ?? known, total: asNumber(total) ?? 0 }] : [];
        }),
        current: wordbookKeySchema.safeParse(asRecord(selection).wordbookKey).data ?? null,
      };
    },
  });

export const usePlacementBooks = (userId: string) => useQuery(wordbooksQuery(userId));

/** The last answer resolves once the screens that follow know of it, or the gate would lead the learner back here. */
export function useAdvanceOnboarding(userId: string) {
  const queryClient = useQueryClient();
  const query = progressQuery(userId);
  const preferences = preferencesQuery(userId);

  /** Reads where the setup stands now, and shows it. */
  async function read() {
    // Reads that began before the answer would tell the old state.
    const keys = [query.queryKey, preferences.queryKey];
    await Promise.all(keys.map((queryKey) => queryClient.cancelQueries({ queryKey, exact: true })));
    const [progress, snapshot] = await Promise.all([
      queryClient.fetchQuery(query),
      queryClient.fetchQuery({ ...preferences, staleTime: 0 }),
    ]);
    return { progress, preferences: snapshot };
  }

  return useSingleMutation({
    mutationFn: ({ progress, action }: { progress: OnboardingProgress; action: OnboardingAction }) =>
      sendAnswer({ advance, read }, progress.revision, action),
    async onSuccess(progress, { action }) {
      await queryClient.cancelQueries({ queryKey: query.queryKey, exact: true });
      // The next step with wordbooks asks for them anew, rather than begin with a choice that has changed.
      queryClient.removeQueries({ queryKey: wordbooksQuery(userId).queryKey, type: "inactive" });
      queryClient.setQueryData(query.queryKey, progress);
      // Or the step would name the old wordbook until the list has been read again.
      const { selectedWordbookKey: current } = progress.state.assessment ?? {};
      if (action.type === "result-book" && current !== undefined)
        queryClient.setQueryData(wordbooksQuery(userId).queryKey, (offer) => offer && { ...offer, current });
      const refresh = Promise.all([
        queryClient.invalidateQueries({ queryKey: wordbooksQuery(userId).queryKey }),
        invalidateStudyData(queryClient),
      ]);
      // The next step is there already, and must not lie locked meanwhile.
      if (progress.state.phase !== "complete") return;
      await refresh;
      // If they could not be read again, they still say "pending", which would lead the learner back here.
      queryClient.setQueryData(preferences.queryKey, (snapshot) =>
        snapshot?.onboardingStatus === "pending"
          ? { ...snapshot, onboardingStatus: "completed" as const }
          : snapshot,
      );
      storedDraft(userId).set(undefined);
    },
  });
}

const highlightsSchema = z.array(z.object({ word: z.string() }));

/** The words of the text that are worth the learner's attention; none while the server hasn't told. */
export function useReadingHighlights(userId: string, revision: number, passage: Passage) {
  const { data = [] } = useQuery({
    queryKey: mobileQueryKeys.readingHighlights(userId, revision, passage.id),
    queryFn: async ({ signal }) => {
      const input = { revision, words: passageWords(passage) };
      const words = highlightsSchema.parse(
        await trpcClient.onboarding.readingHighlights.query(input, { signal }),
      );
      return words.map(({ word }) => word);
    },
  });
  return new Set(data);
}
