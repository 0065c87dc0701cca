import { hashKey, queryOptions, useQuery } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { paidOnce } from "@/server/cache/paid-once";
import { mobileCreditKey, mobileQueryKeys } from "@/server/cache/query-keys";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { mobileAiErrorReceipt } from "@/server/data/word-context";
import { creatingOnce } from "@/server/transport/outcomes";
import {
  type AnalysedSentence,
  generateMobileSentenceAnalysis,
  isComplete,
  readMobileSentenceAnalysis,
  storedAnalysisOptions,
} from "./queries";

/** An analysis has been paid for also when its answer gets lost, and can then be read for nothing. */
const generateOnce = creatingOnce(
  (input: AnalysedSentence) =>
    generateMobileSentenceAnalysis({ ...input, credit: { requestId: randomUUID() } }),
  async (input) => {
    const written = await readMobileSentenceAnalysis(input);
    return isComplete(written) ? written : undefined;
  },
  (input) => hashKey([input]),
);

/**
 * The analysis that the learner has just paid for. It goes on when its view is closed, and the view that opens next
 * finds it running or done.
 */
const generatedAnalysisOptions = (input: AnalysedSentence, userId: string | undefined) => {
  const queryKey = mobileQueryKeys.generatedAnalysis(userId, input.sentence, input.targetLanguage);
  return queryOptions({
    queryKey,
    queryFn: async ({ client }) => {
      const stored = storedAnalysisOptions(input, userId);
      try {
        const record = await generateOnce(input);
        // A read that began before the analysis was there would take it out of the cache again.
        await client.cancelQueries({ queryKey: stored.queryKey });
        // After a sign-out the cache belongs to somebody else.
        if (client.getQueryState(queryKey)) client.setQueryData(stored.queryKey, record);
        return record;
      } catch (error) {
        // Without a network it can be read only later, and perhaps its price has left no credits to ask again.
        void client.invalidateQueries({ queryKey: stored.queryKey, refetchType: "none" });
        throw error;
      } finally {
        // A failed one may have been charged all the same.
        void client.invalidateQueries({ queryKey: mobileCreditKey });
      }
    },
    enabled: false,
    ...paidOnce,
  });
};

/** Has one sentence analysed for credits. */
export function useSentenceGeneration(input: AnalysedSentence, userId: string | undefined) {
  const { data, error, isFetchedAfterMount, isFetching, refetch } = useQuery(
    generatedAnalysisOptions(input, userId),
  );
  // What came at an earlier time, a failure or a price, is no news to who opens the view again.
  const failed = isFetchedAfterMount && error !== null && !isFetching;
  const paid = isFetchedAfterMount ? data?.creditOperationId : undefined;
  const isExplained = useIsExplainedByCredits(error);
  return {
    record: data,
    generating: isFetching,
    error: failed && !isExplained ? error : undefined,
    operationId: failed ? mobileAiErrorReceipt(error).operationId : paid,
    // A second press joins the first: each request is charged.
    generate: () => void refetch({ cancelRefetch: false }),
  };
}
