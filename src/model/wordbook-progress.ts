/*
 * Turns unchecked data into batch sizes, a daily number of new cards and a book's progress.
 * Unusable batch sizes and counts fall back to defaults, whereas readDailyNewCards throws on input
 * that its schema rejects.
 */
import { z } from "zod";
import { dailyNewCardSuggestions, learningProfileSchema } from "./learning-profile";
import { type LearningStatus, learningStatuses } from "./learning-status";

export type NewWordBatchSize = (typeof dailyNewCardSuggestions)[number];

export const isMobileNewWordBatchSize = (value: unknown): value is NewWordBatchSize =>
  dailyNewCardSuggestions.some((size) => size === value);

/** The batch sizes that settings offer: the server's, as far as this app knows them. */
export function normalizeNewWordBatchOptions(values: unknown): NewWordBatchSize[] {
  const known = Array.isArray(values) ? values.filter(isMobileNewWordBatchSize) : [];
  // A copy, so that a caller who changes the result leaves the shared suggestions alone.
  return known.length > 0 ? known : [...dailyNewCardSuggestions];
}

const dailyNewCardsSchema = learningProfileSchema.pick({ dailyNewCards: true });

export const readDailyNewCards = (preferences: unknown) =>
  dailyNewCardsSchema.parse(preferences).dailyNewCards;

const statusCountSchema = z.object({ learningStatus: z.enum(learningStatuses), total: z.number() });

export function statusCountForLevels(statusCounts: unknown, statuses: readonly LearningStatus[]) {
  if (!Array.isArray(statusCounts)) return 0;
  return statusCounts.reduce<number>((sum, entry) => {
    // An entry of another shape or with an unknown status is skipped, and the rest still count.
    const count = statusCountSchema.safeParse(entry).data;
    return count && statuses.includes(count.learningStatus) ? sum + count.total : sum;
  }, 0);
}

/** May pass 100 when the counts have outgrown the book; a bar has to clamp it. */
export function wordbookProgressPercent({ statusCounts, total }: { statusCounts: unknown; total?: unknown }) {
  if (typeof total !== "number" || !Number.isFinite(total) || total === 0) return 0;
  // With 30 words learning and 20 mastered in a book of 200 this gives 25.
  return Math.round((100 * statusCountForLevels(statusCounts, ["learning", "mastered"])) / total);
}
