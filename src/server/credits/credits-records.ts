import { z } from "zod";
import { listOf } from "@/model/list-of";

const amount = z.int().min(0);
const instant = z.iso.datetime({ offset: true });
const pageFields = { total: z.int().min(0), page: z.int().min(1), limit: z.int().min(1) };

export const mobileCreditRatesSchema = z.object({
  /** Paid work may start only in "credits": any other mode, also one newer than this app, is a pause. */
  mode: z.string(),
  version: z.string().optional(),
  mediaMinute: amount.optional(),
  documentThousandWords: amount.optional(),
  /** How to obtain credits. */
  rechargeContact: z.string().nullish(),
});

export type MobileCreditRates = z.infer<typeof mobileCreditRatesSchema>;

const periodSchema = z.object({
  id: z.string(),
  /** One of the offers, or a plan that is newer than this app: a balance must not fail for a name. */
  plan: z.string(),
  allowance: amount,
  startsAt: instant,
  endsAt: instant,
});

export const mobileCreditWalletSchema = z.object({
  /** Negative while the learner owes credits. */
  available: z.int(),
  membership: amount,
  permanent: amount,
  daily: amount.default(0),
  dailyExpiresAt: instant.nullable().default(null),
  debt: amount,
  expiresAt: instant.nullable(),
  membershipPeriod: periodSchema.nullable(),
  upcomingPeriods: z.array(periodSchema),
});
export type MobileCreditWallet = z.infer<typeof mobileCreditWalletSchema>;

export const mobileCreditHistorySchema = z.object({
  list: listOf(
    z.object({
      id: z.string(),
      kind: z.string(),
      source: z.string(),
      /** "daily_claim" marks a daily claim. */
      grantType: z.string().nullable().default(null),
      balanceDelta: z.int(),
      reason: z.string(),
      createdAt: instant,
      expiresAt: instant.nullable(),
      /** The charged work, which has the details of its usage. */
      operationId: z.string().nullable(),
      batchId: z.string().nullable(),
    }),
  ),
  ...pageFields,
});
export type MobileCreditHistory = z.infer<typeof mobileCreditHistorySchema>;

export const mobileCreditOperationSchema = z.object({
  id: z.string(),
  label: z.string(),
  status: z.string(),
  settledAmount: amount,
  /** "missing_ai_usage" marks usage that was not reported. */
  anomaly: z.string().nullish(),
  rates: z.object({ version: z.string() }),
  usage: z.array(
    z.object({
      callKey: z.string(),
      model: z.string(),
      inputTokens: amount.nullable(),
      outputTokens: amount.nullable(),
    }),
  ),
});
export type MobileCreditOperation = z.infer<typeof mobileCreditOperationSchema>;

const importQuoteSchema = z
  .object({
    item: z.object({
      id: z.string(),
      label: z.string(),
      type: z.enum(["media", "document"]),
      status: z.enum(["measuring", "quoted", "running", "completed", "failed", "cancelled"]),
      /** Seconds of media, or source words of a document. */
      measuredAmount: amount.nullable(),
    }),
    operation: z.object({ id: z.string(), quotedAmount: amount, quoteExpiresAt: instant }).nullable(),
  })
  .refine(
    ({ item, operation }) =>
      (item.status !== "quoted" && item.status !== "running") || (operation && item.measuredAmount !== null),
    "A measured import needs its exact quote and quantity.",
  );

export const mobileImportQuotesSchema = z.object({ list: z.array(importQuoteSchema), ...pageFields });
export type MobileImportQuotes = z.infer<typeof mobileImportQuotesSchema>;

export const mobileDailyCreditClaimSchema = z.object({
  canClaim: z.boolean(),
  amount,
  claimedAt: instant.nullable(),
  expiresAt: instant.nullable(),
  nextResetAt: instant,
});
export type MobileDailyCreditClaim = z.infer<typeof mobileDailyCreditClaimSchema>;

export const mobileClaimDailyCreditsResultSchema = mobileDailyCreditClaimSchema.extend({
  created: z.boolean(),
});
export type MobileClaimDailyCreditsResult = z.infer<typeof mobileClaimDailyCreditsResultSchema>;
