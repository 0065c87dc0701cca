import { z } from "zod";
import { cefrLevelSchema } from "@/model/cefr-levels";
import { wordbookKeySchema } from "@/model/wordbooks";

const level = cefrLevelSchema.optional().catch(undefined);

/** Results of the level test so far. */
const assessmentSchema = z.object({
  vocabularyLevel: level,
  vocabularyBand: z.number().optional().catch(undefined),
  currentLevel: level,
  readingLevel: level,
  /** Words that the learner is thought to know. */
  estimatedMastered: z.number().optional().catch(undefined),
  /** Whether those words are to be marked as mastered. */
  consent: z.boolean().optional().catch(undefined),
  /** Null: the learner wants no wordbook for now. */
  selectedWordbookKey: wordbookKeySchema.nullish().catch(undefined),
});

const passageSchema = z.object({ id: z.string(), text: z.string(), phrases: z.array(z.string()).catch([]) });
export type Passage = z.infer<typeof passageSchema>;

/** Where the learner stands in the setup. The server alone decides which step follows an answer. */
export const onboardingProgressSchema = z.object({
  /** Sent back with every answer. 0: nothing has been answered yet. */
  revision: z.number(),
  state: z.object({
    /** A step that this edition of the app doesn't know is shown as an empty one. */
    phase: z.string(),
    assessment: assessmentSchema.optional().catch(undefined),
  }),
  passage: passageSchema.optional().catch(undefined),
  recommendedWordbookKey: wordbookKeySchema.nullish().catch(undefined),
});
export type OnboardingProgress = z.infer<typeof onboardingProgressSchema>;
