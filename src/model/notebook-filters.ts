import { type LearningStatus, learningStatusSchema } from "./learning-status";

export type NotebookItemType = "vocabulary" | "sentence";

/** What the learner chose above the notes list. */
export type NotebookFilterChoices = {
  learningStatuses: readonly LearningStatus[];
  reviewDue: boolean;
  type?: "word" | "phrase";
};

/** The same as the server takes it: a field is present only when it narrows the list. */
export type NotebookFilters = {
  learningStatuses?: LearningStatus[];
  reviewDue?: true;
  type?: "word" | "phrase";
  word?: string;
  text?: string;
};

export function notebookFilters(
  itemType: NotebookItemType,
  search: string,
  { learningStatuses, reviewDue, type }: NotebookFilterChoices,
): NotebookFilters {
  if (learningStatuses.some((status) => !learningStatusSchema.safeParse(status).success))
    throw new Error("Invalid mastery filter");
  const vocabulary = itemType === "vocabulary";
  const text = search.trim();
  return {
    // In one order, so that the same choice is the same request.
    ...(learningStatuses.length > 0 && { learningStatuses: [...new Set(learningStatuses)].sort() }),
    ...(reviewDue && { reviewDue }),
    ...(vocabulary && type && { type }),
    ...(text && (vocabulary ? { word: text } : { text })),
  };
}
