import { z } from "zod";

/** One question on its way to its reply, which goes on at the server when the app is closed. */
export const zavRunSchema = z.object({
  id: z.string(),
  sessionId: z.string(),
  /** One that is newer than the app counts as the end: the app could only wait for what it knows. */
  status: z.enum(["pending", "running", "completed", "failed", "cancelled"]).catch("completed"),
  model: z.string(),
  error: z.string().nullish(),
  /** The app's name for the question, under which no second run starts. What was said in a call may have none. */
  clientRequestId: z.string().catch(""),
});
export type ZavRun = z.infer<typeof zavRunSchema>;

export const isZavRunActive = ({ status }: Pick<ZavRun, "status">) =>
  status === "pending" || status === "running";

export const zavStartResultSchema = z.object({
  sessionId: z.string(),
  runId: z.string(),
  titleGenerationPending: z.boolean().nullish(),
});
export type ZavStartResult = z.infer<typeof zavStartResultSchema>;

/** The server's bounds of a run: its whole time, and how long one may stand still. */
export const ZAV_RUN_TIMEOUT_MS = 300_000;
export const ZAV_STALE_MS = 45_000;
/** Each call of a tool is a step of its own. */
export const ZAV_MAX_STEPS = 12;
