import { z } from "zod";
import { listOf } from "@/model/list-of";

/** A goal, or a way in which the learner likes to be helped. */
const claimSchema = z.object({
  id: z.string(),
  content: z.string(),
  status: z.string(),
  expiresAt: z.string().nullish(),
});
export type ZavMemoryClaim = z.infer<typeof claimSchema>;

/** What an earlier conversation was about. */
const eventSchema = z.object({
  id: z.string(),
  endedAt: z.string(),
  question: z.string(),
  summary: z.string(),
  outcomes: z.string().nullish(),
});
export type ZavMemoryEvent = z.infer<typeof eventSchema>;

export const zavMemoryPageSchema = z.object({
  enabled: z.boolean(),
  /** All of them, with each page. */
  claims: listOf(claimSchema),
  events: listOf(eventSchema),
  nextCursor: z.string().nullish(),
});
export type ZavMemoryPage = z.infer<typeof zavMemoryPageSchema>;

/** What was said, word for word. */
export const zavMemoryEvidenceSchema = listOf(
  z.object({
    id: z.string(),
    role: z.string(),
    createdAt: z.string(),
    quote: z.string(),
    /** The summary that it was kept for is gone. */
    eventDeleted: z.boolean(),
  }),
);
export type ZavMemoryEvidence = z.infer<typeof zavMemoryEvidenceSchema>[number];

export type ZavMemoryChange =
  | { type: "settings"; enabled: boolean }
  | { type: "clear" }
  | { type: "forgetClaim" | "forgetEvent" | "disableClaim"; id: string };

/** One thing that is remembered. */
export type ZavMemoryItem = { type: "claim" | "event"; id: string };
