/*
 * Checks the data of a sentence summary: the text, a translation and a grammatical analysis. Each
 * field may be missing, and each except the text may also be null.
 */
import { z } from "zod";

const text = z.string().nullish();

/** How a sentence is built, in grammar terms. */
const structuredSentenceAnalysisSchema = z.object({
  patternStructure: text,
  sentenceFunction: text,
  patternType: text,
  patternVoice: text,
  sentenceTense: text,
  clauseType: text,
  /** From 0 to 10. */
  complexityScore: z.number().nullish(),
});
export type StructuredSentenceAnalysis = z.infer<typeof structuredSentenceAnalysisSchema>;

export const sentenceSummaryDataSchema = z.object({
  text: z.string().optional(),
  translation: text,
  structuredAnalysis: structuredSentenceAnalysisSchema.nullish(),
});
