import { z } from "zod";

/** In the order in which mastery counts are listed. */
export const learningStatuses = ["new", "learning", "mastered"] as const;
export type LearningStatus = (typeof learningStatuses)[number];
export const learningStatusSchema = z.enum(learningStatuses);

export const learningStatusLabels: Record<LearningStatus, string> = {
  new: "新加入",
  learning: "学习中",
  mastered: "已掌握",
};
