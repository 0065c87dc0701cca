import { z } from "zod";
import { learningStatuses, learningStatusSchema } from "./learning-status";

const rowsSchema = z.array(z.object({ learningStatus: learningStatusSchema, total: z.number().min(0) }));

export type MasteryCounts = [new: number, learning: number, mastered: number];

/** Wrong figures would pass for the learner's progress, so an odd row fails the whole reply. */
export function masteryCounts(value: unknown): MasteryCounts {
  const rows = rowsSchema.safeParse(value).data;
  if (!rows) throw new Error("Invalid mastery statistics");
  const totals = new Map(rows.map(({ learningStatus, total }) => [learningStatus, total]));
  return learningStatuses.map((status) => totals.get(status) ?? 0) as MasteryCounts;
}
