import { useQueryClient } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { useEffect, useRef, useState } from "react";
import { mobileCreditKey } from "@/server/cache/query-keys";
import { mobileAiErrorReceipt } from "@/server/data/word-context";
import { failureText } from "@/server/transport/failure-text";
import {
  type AnalysedSentence,
  generateMobileSentenceAnalysis,
  type SentenceAnalysisRecord,
  storedAnalysisOptions,
} from "./queries";

type Outcome = { record?: SentenceAnalysisRecord; error?: string; operationId?: string | null };

/** Has one sentence analysed for credits, as long as its view is open. */
export function useSentenceGeneration(input: AnalysedSentence, userId: string | undefined) {
  const queryClient = useQueryClient();
  const running = useRef<AbortController>(undefined);
  const [generating, setGenerating] = useState(false);
  const [outcome, setOutcome] = useState<Outcome>({});
  useEffect(() => () => running.current?.abort(), []);

  async function generate() {
    // A second press may come before the button is drawn as disabled, and each request is charged.
    if (running.current) return;
    const controller = new AbortController();
    const { signal } = controller;
    running.current = controller;
    setGenerating(true);
    setOutcome({});
    try {
      const credit = { requestId: randomUUID() };
      const record = await generateMobileSentenceAnalysis({ ...input, credit }, signal);
      const { queryKey } = storedAnalysisOptions(input, userId);
      // A read that began before the analysis was there would take it out of the cache again.
      if (!signal.aborted) await queryClient.cancelQueries({ queryKey });
      if (!signal.aborted) {
        setOutcome({ record, operationId: record.creditOperationId });
        queryClient.setQueryData(queryKey, record);
      }
    } catch (error) {
      if (!signal.aborted) {
        setOutcome({ error: failureText(error) || "生成失败，请重试", ...mobileAiErrorReceipt(error) });
      }
    }
    // What was given up may have been charged all the same, and the view that showed the balance is gone by then.
    void queryClient.invalidateQueries({ queryKey: mobileCreditKey, refetchType: "all" });
    running.current = undefined;
    setGenerating(false);
  }

  return { ...outcome, generating, generate: () => void generate() };
}
