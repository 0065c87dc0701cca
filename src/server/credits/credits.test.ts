/*
 * Checks the credit arithmetic, the spending order of batches, the claim day, the schemas for
 * server answers and the daily claim's effect on the cache. The expected numbers follow from the
 * default rates in creditRates, so a new rate changes them. The claim tests run the real mutation
 * options on a QueryClient of their own, with the server's answer passed in as a function.
 */
import { QueryClient } from "@tanstack/react-query";
import { mobileQueryKeys } from "../cache/query-keys";
import { assertMicrocredits, CreditError, toMicrocredits } from "./credits";
import {
  aiCreditCost,
  allocateCredits,
  type CreditBatch,
  dailyClaimWindow,
  importCreditCost,
  summarizeCreditBatches,
} from "./credits-accounting";
import { createDailyClaim } from "./credits-claim";
import { mobileCreditWalletSchema, mobileImportQuotesSchema } from "./credits-records";

const credit = 1_000_000;

test("amounts are whole microcredits in the exact range", () => {
  expect([assertMicrocredits(0), toMicrocredits(1.5)]).toEqual([0, 1.5 * credit]);
  // A fraction, a negative, the first integer beyond the safe range, and no number at all.
  for (const bad of [1.5, -1, 2 ** 53, Number.NaN])
    expect(() => assertMicrocredits(bad)).toThrow(new CreditError("CREDIT_INVALID_AMOUNT"));
  // The negative fails the sign check; infinity passes it and is stopped by assertMicrocredits
  // after the rounding.
  for (const bad of [-0.1, Number.POSITIVE_INFINITY]) expect(() => toMicrocredits(bad)).toThrow(CreditError);
  expect(() => assertMicrocredits(0, true)).toThrow("Invalid credit amount.");
});

test("work costs the fraction that it took, rounded up", () => {
  // One second at 2_000_000 a minute is 33_333.3 microcredits, and the started one counts whole.
  // One word at 2_000_000 a thousand is exactly 2000.
  expect(importCreditCost("media", 1)).toBe(33_334);
  expect(importCreditCost("document", 1)).toBe(2000);
  expect(importCreditCost("media", 0)).toBe(0);
  // The product alone is far beyond the exact range of numbers.
  expect(importCreditCost("media", 60 * 4_000_000_001)).toBe(8_000_000_002 * credit);
  // The quantity is still valid here, but its cost is about 3 × 10^20, so the check on the result
  // throws.
  expect(() => importCreditCost("media", 2 ** 53 - 1)).toThrow(CreditError);
  expect(aiCreditCost(1, 0)).toEqual({ microcredits: 100, complete: true });
  // Ten output tokens at 400_000 a thousand cost 4000; the unknown input adds nothing and clears
  // the complete flag.
  expect(aiCreditCost(null, 10)).toEqual({ microcredits: 4000, complete: false });
});

describe("a wallet", () => {
  const day = (n: number) => new Date(Date.UTC(2026, 0, n));
  const batch = (
    id: string,
    credits: number,
    expires: number | null,
    source = "membership",
  ): CreditBatch => ({
    id,
    remaining: credits * credit,
    expiresAt: expires === null ? null : day(expires),
    createdAt: day(1),
    source,
  });
  // Deliberately out of order: by expiry they run C (day 3), A (day 5), B (never).
  const batches = [batch("A", 3, 5), batch("B", 5, null), batch("C", 2, 3)];

  test("spends first what expires first", () => {
    // Six credits take all 2 of C, all 3 of A and 1 of B's 5.
    expect(allocateCredits(batches, 6 * credit, day(1))).toEqual([
      { batchId: "C", amount: 2 * credit },
      { batchId: "A", amount: 3 * credit },
      { batchId: "B", amount: credit },
    ]);
    expect(allocateCredits(batches, 0, day(1))).toEqual([]);
    // On day 4 batch C has expired, which leaves 3 + 5 = 8 credits for a spend of 9.
    expect(() => allocateCredits(batches, 9 * credit, day(4))).toThrow("Not enough available credits.");
  });

  test("tells kinds of credits apart and forgets expired ones", () => {
    // D expires sooner than E but is empty, so it must not set the daily expiry: day 8 is
    // expected, not day 6.
    const claims = [batch("D", 0, 6, "daily_claim"), batch("E", 4, 8, "daily_claim")];
    expect(summarizeCreditBatches([...batches, ...claims], day(4))).toEqual({
      membership: 3 * credit,
      permanent: 5 * credit,
      daily: 4 * credit,
      dailyExpiresAt: day(8),
      available: 12 * credit,
      expiresAt: day(5),
    });
  });
});

test("the claim day changes at midnight in UTC+8", () => {
  // 16:00 UTC is midnight in UTC+8. The instant itself belongs to the new day, and one millisecond
  // earlier to the old one.
  const reset = new Date("2026-03-01T16:00:00.000Z");
  expect(dailyClaimWindow(new Date(reset.getTime() - 1))).toEqual({ date: "2026-03-01", nextResetAt: reset });
  expect(dailyClaimWindow(reset)).toEqual({
    date: "2026-03-02",
    nextResetAt: new Date("2026-03-02T16:00:00.000Z"),
  });
});

test("a wallet may be in debt, in any plan, and older than the daily claim", () => {
  const period = {
    id: "p",
    plan: "plus",
    allowance: 1,
    startsAt: "2026-01-01T00:00:00Z",
    endsAt: "2026-01-31T08:00:00+08:00",
  };
  const wallet = {
    available: -2 * credit,
    membership: 0,
    permanent: 0,
    debt: 2 * credit,
    expiresAt: null,
    membershipPeriod: period,
    upcomingPeriods: [],
  };
  // The daily fields are absent from the input and get their defaults.
  expect(mobileCreditWalletSchema.parse(wallet)).toEqual({ ...wallet, daily: 0, dailyExpiresAt: null });
  // In turn: a part below zero, an expiry that is missing where null would do, and a time without
  // an offset.
  for (const bad of [{ permanent: -1 }, { expiresAt: undefined }, { expiresAt: "2026-01-01T00:00:00" }])
    expect(mobileCreditWalletSchema.safeParse({ ...wallet, ...bad }).success).toBe(false);
});

test("a measured import comes with its price", () => {
  const page = (status: string) => ({
    list: [{ item: { id: "i", label: "Talk", type: "media", status, measuredAmount: 60 }, operation: null }],
    total: 1,
    page: 1,
    limit: 10,
  });
  // The same item without an operation passes while it is measured and fails once it is quoted.
  expect(mobileImportQuotesSchema.safeParse(page("measuring")).success).toBe(true);
  expect(mobileImportQuotesSchema.safeParse(page("quoted")).error?.issues).toMatchObject([
    { message: "A measured import needs its exact quote and quantity." },
  ]);
});

describe("the daily claim", () => {
  const claim = {
    canClaim: true,
    amount: 1,
    claimedAt: null,
    expiresAt: null,
    nextResetAt: "2026-01-01T16:00:00Z",
  };
  const claimed = { ...claim, canClaim: false, created: true };
  const key = mobileQueryKeys.credits("daily-claim", "ann");
  const wallet = mobileQueryKeys.credits("wallet");
  let cache: QueryClient;

  beforeEach(() => {
    cache = new QueryClient();
    // The entry must exist before the claim starts, or the mutation would leave the cache alone
    // and the tests would see no effect.
    cache.setQueryData(key, claim);
    cache.setQueryData(wallet, {});
  });
  afterEach(() => cache.clear());

  // Goes through the mutation cache, so that onMutate, onSuccess and onError run in their usual
  // order without a component.
  const run = (answer: () => Promise<typeof claimed>, userId: string | undefined = "ann") =>
    cache
      .getMutationCache()
      .build(
        cache,
        createDailyClaim({ read: jest.fn(), claim: answer }).claimDailyCreditsOptions(cache, userId),
      )
      .execute();

  test("shows its result and has the balance read again", async () => {
    await run(async () => claimed);
    expect(cache.getQueryData(key)).toEqual(claimed);
    expect(cache.getQueryState(wallet)?.isInvalidated).toBe(true);
  });

  test("answered after a sign-out changes nothing, even when the same account is back", async () => {
    // Clears and refills the cache while the claim is under way. Key and data are the same as
    // before, but the entry is a new object, so the late answer is dropped.
    await run(async () => {
      cache.clear();
      cache.setQueryData(key, claim);
      cache.setQueryData(wallet, {});
      return claimed;
    });
    expect(cache.getQueryData(key)).toEqual(claim);
    expect(cache.getQueryState(wallet)?.isInvalidated).toBe(false);
  });

  test("that fails has the true state read again", async () => {
    await expect(run(() => Promise.reject(new Error("refused")))).rejects.toThrow("refused");
    // No component observes the query, so nothing reads it again and the mark stays visible.
    expect(cache.getQueryState(key)?.isInvalidated).toBe(true);
  });
});
