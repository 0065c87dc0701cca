import { z } from "zod";
import { learningLanguageSchema } from "@/model/learning-languages";

/** Asks for the analysis of a sentence, which costs no credits. */
export const zavSentenceAnalysisAction = z.strictObject({
  sentence: z.string().trim().min(1).max(2000),
  targetLanguage: learningLanguageSchema.optional(),
  source: z
    .strictObject({
      episodeId: z.string().min(1).max(200).optional(),
      episodeName: z.string().min(1).max(400).optional(),
      episodeType: z.enum(["video", "audio", "book"]).optional(),
      /** Seconds, like the end. */
      startTime: z.number().min(0).optional(),
      endTime: z.number().min(0).optional(),
    })
    .optional(),
});
export type ZavSentenceAnalysisAction = z.infer<typeof zavSentenceAnalysisAction>;
