// Not run by the app: how the server counts what its work costs.

import { assertMicrocredits, CreditError, creditRates } from "./credits";

/** Products of large amounts leave the exact range of numbers, so costs are computed in whole big numbers. */
export const exactAmount = (value: number, positive = false) => BigInt(assertMicrocredits(value, positive));
/** Any fraction of a microcredit is charged as a whole one. */
export const divideUp = (product: bigint, divisor: bigint) =>
  assertMicrocredits(Number((product + divisor - 1n) / divisor));

/** The quantity is seconds of media or source words of a document. */
export const importCreditCost = (
  kind: "media" | "document",
  quantity: number,
  rates: Pick<typeof creditRates, "mediaMinute" | "documentThousandWords"> = creditRates,
) =>
  kind === "media"
    ? divideUp(exactAmount(quantity) * exactAmount(rates.mediaMinute, true), 60n)
    : divideUp(exactAmount(quantity) * exactAmount(rates.documentThousandWords, true), 1000n);

/** A count that was not reported is neither estimated nor charged; the cost is then incomplete. */
export const aiCreditCost = (
  inputTokens: number | null,
  outputTokens: number | null,
  rates: Pick<typeof creditRates, "aiThousandInputTokens" | "aiThousandOutputTokens"> = creditRates,
) => ({
  microcredits: divideUp(
    exactAmount(inputTokens ?? 0) * exactAmount(rates.aiThousandInputTokens, true) +
      exactAmount(outputTokens ?? 0) * exactAmount(rates.aiThousandOutputTokens, true),
    1000n,
  ),
  complete: inputTokens !== null && outputTokens !== null,
});

/** The quantity is milliseconds of speech to recognise or characters of text to speak. */
export const speechCreditCost = (kind: "recognition" | "synthesis", quantity: number, rate: number) =>
  divideUp(exactAmount(quantity) * exactAmount(rate, true), kind === "recognition" ? 60_000n : 1000n);

export type CreditBatch = {
  id: string;
  remaining: number;
  /** Null: these credits never expire. */
  expiresAt: Date | null;
  createdAt: Date;
  /** "daily_claim" marks a daily claim. */
  source: string;
};
export type CreditAllocation = { batchId: string; amount: number };
export type CreditBatchSummary = {
  membership: number;
  permanent: number;
  daily: number;
  dailyExpiresAt: Date | null;
  available: number;
  expiresAt: Date | null;
};

const unexpired = (batches: readonly CreditBatch[], now: Date) =>
  batches.filter(({ expiresAt }) => !expiresAt || expiresAt > now);

const expiry = ({ expiresAt }: CreditBatch) => expiresAt?.getTime() ?? Number.MAX_VALUE;

/** Spends the credits that expire soonest first and permanent ones last. */
export function allocateCredits(batches: readonly CreditBatch[], spend: number, now: Date) {
  let owed = assertMicrocredits(spend);
  const allocations: CreditAllocation[] = [];
  const ordered = unexpired(batches, now).sort(
    (a, b) =>
      expiry(a) - expiry(b) || a.createdAt.getTime() - b.createdAt.getTime() || a.id.localeCompare(b.id),
  );
  for (const { id, remaining } of ordered) {
    if (owed === 0) break;
    const share = Math.min(owed, assertMicrocredits(remaining));
    if (share > 0) allocations.push({ batchId: id, amount: share });
    owed -= share;
  }
  if (owed > 0) throw new CreditError("INSUFFICIENT_CREDITS");
  return allocations;
}

export function summarizeCreditBatches(batches: readonly CreditBatch[], now: Date): CreditBatchSummary {
  const held = unexpired(batches, now);
  const daily = held.filter(({ source }) => source === "daily_claim");
  const others = held.filter(({ source }) => source !== "daily_claim");
  const membership = others.filter(({ expiresAt }) => expiresAt);
  const sum = (list: CreditBatch[]) => list.reduce((total, { remaining }) => total + remaining, 0);
  const earliest = (list: CreditBatch[]) =>
    list.filter(({ remaining }) => remaining > 0).sort((a, b) => expiry(a) - expiry(b))[0]?.expiresAt ?? null;
  return {
    membership: sum(membership),
    permanent: sum(others.filter(({ expiresAt }) => !expiresAt)),
    daily: sum(daily),
    dailyExpiresAt: earliest(daily),
    available: sum(held),
    expiresAt: earliest(membership),
  };
}

const dayMs = 86_400_000;
const claimOffsetMs = 8 * 3_600_000;

/** The claim day runs from midnight to midnight in UTC+8, wherever the learner is. */
export function dailyClaimWindow(now: Date) {
  const day = Math.floor((now.getTime() + claimOffsetMs) / dayMs);
  return {
    date: new Date(day * dayMs).toISOString().slice(0, 10),
    nextResetAt: new Date((day + 1) * dayMs - claimOffsetMs),
  };
}
