import { queryOptions, useQuery } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { useState } from "react";
import { paidOnce } from "@/server/cache/paid-once";
import { mobileCreditKey, mobileQueryKeys } from "@/server/cache/query-keys";
import { useIsToldByBudget } from "@/server/credits/use-is-told-by-budget";
import { mobileAiErrorReceipt } from "@/server/data/word-context";
import { failureText } from "@/server/transport/failure-text";
import { type AnalysedSentence, generateMobileSentenceAnalysis, storedAnalysisOptions } from "./queries";

/**
 * The analysis that the learner has just paid for. It goes on when its view is closed, and the view that opens next
 * finds it running or done.
 */
const generatedAnalysisOptions = (input: AnalysedSentence, userId: string | undefined) => {
  const queryKey = mobileQueryKeys.generatedAnalysis(userId, input.sentence, input.targetLanguage);
  return queryOptions({
    queryKey,
    queryFn: async ({ client }) => {
      try {
        const record = await generateMobileSentenceAnalysis({
          ...input,
          credit: { requestId: randomUUID() },
        });
        const stored = storedAnalysisOptions(input, userId);
        // A read that began before the analysis was there would take it out of the cache again.
        await client.cancelQueries({ queryKey: stored.queryKey });
        // After a sign-out the cache belongs to somebody else.
        if (client.getQueryState(queryKey)) client.setQueryData(stored.queryKey, record);
        return record;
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
  const { data, error, errorUpdatedAt, isFetching, refetch } = useQuery(
    generatedAnalysisOptions(input, userId),
  );
  // A failure of an earlier time is no news to who opens the view again.
  const [openedAt] = useState(Date.now);
  const failed = error !== null && errorUpdatedAt >= openedAt && !isFetching;
  const isToldByBudget = useIsToldByBudget(error);
  return {
    record: data,
    generating: isFetching,
    error: failed && !isToldByBudget ? failureText(error, "生成失败，请重试") : undefined,
    operationId: failed ? mobileAiErrorReceipt(error).operationId : data?.creditOperationId,
    // A second press joins the first: each request is charged.
    generate: () => void refetch({ cancelRefetch: false }),
  };
}
