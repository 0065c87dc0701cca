import { z } from "zod";

/** Why an account cannot be deleted now. */
const deletionBlockers = ["ACTIVE_TASKS", "ORGANIZATION_TRANSFER", "PADDLE_BILLING", "NO_CHANNEL"] as const;

export const deletionChannelSchema = z.enum(["email", "phone"]);
export type DeletionChannel = z.infer<typeof deletionChannelSchema>;

/** What a deletion would take away, and what stands in its way. */
export const deletionPreviewSchema = z.object({
  /** The labels are hidden in part by the server and shown as they are. */
  channels: z.array(z.object({ kind: deletionChannelSchema, label: z.string() })),
  /** Microcredits. */
  balance: z.number(),
  periods: z.array(z.object({ plan: z.string(), endsAt: z.iso.datetime({ offset: true }) })),
  requiresWaiver: z.boolean(),
  /** Sent back with the confirmation, so that nobody gives up more than they saw. */
  revision: z.string(),
  blockers: z.array(z.enum(deletionBlockers)),
});
export type DeletionPreview = z.infer<typeof deletionPreviewSchema>;

export const deletionChallengeSchema = z.object({
  requestId: z.uuid(),
  /** Tells later whether this deletion went through, also without a session. */
  receiptToken: z.string().min(32),
  /** Seconds. */
  retryAfter: z.number(),
});
export type DeletionChallenge = z.infer<typeof deletionChallengeSchema>;

/** What the device keeps until it knows the outcome. */
export const deletionReceiptSchema = deletionChallengeSchema.extend({
  userId: z.string(),
  /** Somebody has signed in since. They must not be told that their account was deleted. */
  isOutlived: z.boolean().default(false),
});
export type DeletionReceipt = z.infer<typeof deletionReceiptSchema>;

export const sendDeletionOtpSchema = z.object({
  channel: deletionChannelSchema,
  locale: z.enum(["en-US", "zh-CN"]).default("en-US"),
});

const receiptTokenSchema = z.string().min(32).max(128);

export const confirmDeletionSchema = z.object({
  requestId: z.uuid(),
  receiptToken: receiptTokenSchema,
  code: z.string().regex(/^\d{6}$/),
  revision: z.string(),
  acknowledgeDeletion: z.literal(true),
  waiveEntitlements: z.boolean(),
});
export type DeletionConfirmation = z.infer<typeof confirmDeletionSchema>;

export const deletionStatusInputSchema = z.object({ receiptToken: receiptTokenSchema });
export const deletionResultSchema = z.object({ deleted: z.boolean() });

/** Whether the server has put this address in the place of a deleted account's own. Only the server asks. */
export const isDeletedAccountEmail = (email: string) =>
  /^deleted\.[^@]+@accounts\.brimvex\.invalid$/i.test(email);
