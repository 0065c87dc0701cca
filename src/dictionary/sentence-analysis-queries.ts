import { queryOptions, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import type { LearningLanguage } from "@/model/learning-languages";
import { trpcClient } from "@/server/transport/procedure-client";

const sentenceAnalysisRecord = z.object({
  structured: z.object({ translation: z.string() }).nullable(),
  markdown: z.string().nullable(),
  /** The credit operation that paid for it. */
  creditOperationId: z.string().nullish(),
});
export type SentenceAnalysisRecord = z.infer<typeof sentenceAnalysisRecord>;

export type AnalysedSentence = { sentence: string; targetLanguage: LearningLanguage };

/** What the server has stored; free of charge. Both parts are null for a sentence that nobody has asked about. */
export async function readMobileSentenceAnalysis(input: AnalysedSentence, signal?: AbortSignal) {
  return sentenceAnalysisRecord.parse(await trpcClient.skills.sentenceAnalysis.query(input, { signal }));
}

/** Has the server write the analysis. It charges each request id once. */
export async function generateMobileSentenceAnalysis(
  input: AnalysedSentence & { credit: { requestId: string } },
  signal?: AbortSignal,
) {
  return sentenceAnalysisRecord.parse(
    await trpcClient.skills.generateSentenceAnalysis.mutate(input, { signal }),
  );
}

export const storedAnalysisOptions = (input: AnalysedSentence, userId: string | undefined) =>
  queryOptions({
    queryKey: ["mobile", "sentence-analysis", userId, input.sentence, input.targetLanguage],
    queryFn: ({ signal }) => readMobileSentenceAnalysis(input, signal),
    retry: false,
  });

export const useStoredSentenceAnalysis = (
  sentence: string,
  targetLanguage: LearningLanguage,
  userId: string | undefined,
  enabled = true,
) =>
  useQuery({
    ...storedAnalysisOptions({ sentence, targetLanguage }, userId),
    enabled: enabled && sentence.trim() !== "",
  });
