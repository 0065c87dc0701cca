import { z } from "zod";

/** In the order in which mastery counts are listed. */
export const learningStatuses = ["new", "learning", "mastered"] as const;
export type LearningStatus = (typeof learningStatuses)[number];
export const learningStatusSchema = z.enum(learningStatuses);
