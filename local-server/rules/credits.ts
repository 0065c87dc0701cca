/*
 * Keeps each learner's credits as batches with an expiry, a debt, and a history of signed entries.
 * Functions that change credits change the batches or the debt and book the matching entry
 * together, so that the history adds up to the balance. Nothing runs on a timer: creditAccount
 * first books what has become due since the last visit, and other callers have to call
 * bringUpToDate themselves. Amounts are in microcredits.
 */
import { randomUUID } from "node:crypto";
import {
  type CreditMembership,
  creditOffers,
  creditPeriodMs,
  dailyClaimCredits,
  microcreditsPerCredit,
} from "../../src/server/credits/credits";
import {
  type CreditBatch,
  dailyClaimWindow,
  summarizeCreditBatches,
} from "../../src/server/credits/credits-accounting";
import { type PerUser, recordsOf } from "../records/per-user";

type CreditTransaction = {
  id: string;
  kind: "issue" | "consume" | "expire" | "reverse" | "forfeit";
  source: "membership" | "purchase" | "gift" | "debt";
  /**
   * Tells a daily claim from other gifts, since both are booked with the source "gift".
   */
  grantType: "daily_claim" | null;
  /**
   * Positive for credits that come in, negative for those that go.
   */
  balanceDelta: number;
  reason: string;
  createdAt: Date;
  expiresAt: Date | null;
  operationId: string | null;
  batchId: string | null;
};

export type CreditOperation = {
  id: string;
  /**
   * Lets chargeAiWork recognise a request that it has already charged.
   */
  requestId: string | null;
  label: string;
  status: "quoted" | "running" | "settled" | "failed" | "expired";
  /**
   * What was taken, less what a reversal has given back; after a full reversal it is 0.
   */
  settledAmount: number;
  rates: { version: string };
  usage: { callKey: string; model: string; inputTokens: number | null; outputTokens: number | null }[];
  /**
   * Null for work that is charged without a price named beforehand.
   */
  quote: { quotedAmount: number; quoteExpiresAt: Date } | null;
};

export type ImportItem = {
  id: string;
  label: string;
  type: "media" | "document";
  status: "measuring" | "quoted" | "running" | "completed" | "failed" | "cancelled";
  measuredAmount: number | null;
  /**
   * Leads settleImport to the quoted price; quoteImport sets it.
   */
  operationId: string | null;
};

type CreditPeriod = {
  id: string;
  plan: CreditMembership;
  allowance: number;
  startsAt: Date;
  /**
   * The first moment that no longer belongs to the period.
   */
  endsAt: Date;
  /** Its credits; null until it begins. */
  batchId: string | null;
};

export type CreditAccount = {
  batches: CreditBatch[];
  /** What was spent beyond the balance; the next credits pay it first. */
  debt: number;
  periods: CreditPeriod[];
  /** In the order in which they were written. */
  transactions: CreditTransaction[];
  operations: CreditOperation[];
  imports: ImportItem[];
  /**
   * Only the latest claim is kept; the next one replaces it.
   */
  dailyClaim: { date: string; claimedAt: Date; expiresAt: Date } | null;
};

export type CreditRecords = {
  mode: "legacy" | "credits" | "paused";
  rechargeContact: string | null;
  accounts: PerUser<CreditAccount>;
};

type Entry = Partial<CreditTransaction> &
  Pick<CreditTransaction, "kind" | "source" | "balanceDelta" | "reason" | "createdAt">;

/**
 * Writes the history and nothing else; the caller has to change the batch or the debt by the same
 * amount. The entry is spread last, so its fields win over the nulls.
 */
export const bookEntry = (account: CreditAccount, entry: Entry) =>
  account.transactions.push({
    id: `txn_${randomUUID()}`,
    grantType: null,
    expiresAt: null,
    operationId: null,
    batchId: null,
    ...entry,
  });

export const sourceOf = ({ source }: Pick<CreditBatch, "source">) => ({
  source: source === "daily_claim" ? ("gift" as const) : (source as CreditTransaction["source"]),
  grantType: source === "daily_claim" ? ("daily_claim" as const) : null,
});

type Grant = Pick<CreditBatch, "source" | "expiresAt"> & {
  amount: number;
  reason: string;
  /** Of the work whose charge is given back. */
  operationId?: string;
};

/** Adds credits, which pay the debt first. Gives the id of their batch. */
export function grantCredits(account: CreditAccount, now: Date, grant: Grant) {
  const { source, expiresAt, amount, reason, operationId = null } = grant;
  // With a debt of 3 and a grant of 10, 3 are repaid and the batch keeps 7. The entry still books
  // all 10, because the debt was booked as -3 when it arose.
  const repaid = Math.min(account.debt, amount);
  const id = `batch_${randomUUID()}`;
  account.debt -= repaid;
  // A batch is added even if the debt takes everything, so the entry and the period have an id to
  // point to.
  account.batches.push({ id, remaining: amount - repaid, expiresAt, createdAt: now, source });
  bookEntry(account, {
    kind: operationId ? "reverse" : "issue",
    ...sourceOf(grant),
    balanceDelta: amount,
    reason,
    createdAt: now,
    expiresAt,
    operationId,
    batchId: id,
  });
  return id;
}

type Loss = Pick<CreditTransaction, "kind" | "reason" | "createdAt">;

/** Takes away what is left of a batch. */
function writeOff(account: CreditAccount, batch: CreditBatch, loss: Loss) {
  // An empty batch books nothing, which also lets bringUpToDate run again and again without a
  // second expiry.
  if (batch.remaining === 0) return;
  bookEntry(account, { ...loss, ...sourceOf(batch), balanceDelta: -batch.remaining, batchId: batch.id });
  batch.remaining = 0;
}

export const newCreditAccount = (): CreditAccount => ({
  batches: [],
  debt: 0,
  periods: [],
  transactions: [],
  operations: [],
  imports: [],
  dailyClaim: null,
});

/**
 * The start counts and the end does not, so of two adjoining periods only the later one matches at
 * the moment they meet.
 */
export const periodAt = ({ periods }: CreditAccount, at: Date) =>
  periods.find(({ startsAt, endsAt }) => startsAt <= at && at < endsAt);

/** Books what time alone has changed: periods that have begun bring their credits, and old credits expire. */
export function bringUpToDate(account: CreditAccount, now: Date) {
  // Periods go first, because their new batches join the list that the second loop reads. A period
  // that began and ended since the last visit is thus issued and expired in one call.
  for (const period of account.periods) {
    const { plan, allowance, startsAt, endsAt } = period;
    // A batch id means that the credits were already given.
    if (period.batchId || startsAt > now) continue;
    const reason = `${creditOffers[plan].name} membership`;
    const grant = { source: "membership", amount: allowance, expiresAt: endsAt, reason };
    // Dated to the start of the period, not to the visit that noticed it; expiries below are
    // likewise dated to their own time.
    period.batchId = grantCredits(account, startsAt, grant);
  }
  for (const batch of account.batches) {
    const { expiresAt, source } = batch;
    if (!expiresAt || expiresAt > now) continue;
    const reason = source === "daily_claim" ? "Daily claim credits expired" : "Credits expired";
    writeOff(account, batch, { kind: "expire", reason, createdAt: expiresAt });
  }
}

/** The account as it stands now. */
export function creditAccount(records: CreditRecords, userId: string, now: Date) {
  const account = recordsOf(records.accounts, userId, newCreditAccount);
  bringUpToDate(account, now);
  return account;
}

export function addPeriod(account: CreditAccount, startsAt: Date, plan: CreditMembership) {
  const allowance = creditOffers[plan].credits * microcreditsPerCredit;
  const endsAt = new Date(startsAt.getTime() + creditPeriodMs);
  account.periods.push({ id: `period_${randomUUID()}`, plan, allowance, startsAt, endsAt, batchId: null });
}

/** Ends the current period early, as a change of plan does; what is left of its credits is given up. */
export function endPeriod(account: CreditAccount, now: Date) {
  const period = periodAt(account, now);
  if (!period) return;
  // As the end is exclusive, periodAt stops finding this period from this very moment.
  period.endsAt = now;
  const batch = account.batches.find(({ id }) => id === period.batchId);
  if (batch) writeOff(account, batch, { kind: "forfeit", reason: "Membership ended early", createdAt: now });
}

/**
 * Falls below zero while there is debt.
 */
export const availableCredits = (account: CreditAccount, now: Date) =>
  summarizeCreditBatches(account.batches, now).available - account.debt;

export function dailyClaimState(account: CreditAccount, now: Date) {
  const { date, nextResetAt } = dailyClaimWindow(now);
  // A claim from another day counts as no claim, so nothing has to be reset when the day changes.
  const claim = account.dailyClaim?.date === date ? account.dailyClaim : null;
  return {
    canClaim: !claim,
    amount: dailyClaimCredits,
    claimedAt: claim?.claimedAt ?? null,
    expiresAt: claim?.expiresAt ?? null,
    nextResetAt,
  };
}

/** Claiming twice on one day is no error: the second claim finds the first. */
export function claimDailyCredits(account: CreditAccount, now: Date) {
  // Read before the claim is stored; afterwards canClaim would be false either way.
  const created = dailyClaimState(account, now).canClaim;
  if (created) {
    const expiresAt = new Date(now.getTime() + creditPeriodMs);
    account.dailyClaim = { date: dailyClaimWindow(now).date, claimedAt: now, expiresAt };
    grantCredits(account, now, {
      source: "daily_claim",
      amount: dailyClaimCredits,
      expiresAt,
      reason: "Daily credit claim",
    });
  }
  return { ...dailyClaimState(account, now), created };
}
