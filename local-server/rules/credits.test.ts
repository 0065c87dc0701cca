/*
 * Tests the credit account through its public functions, with fixed days in place of the clock.
 * Two tests follow a short story and compare the written history line by line. The last one plays
 * random steps and checks after each that history, batches and debt still agree.
 */
import { microcreditsPerCredit } from "../../src/server/credits/credits";
import { pick, seededNumbers } from "../records/seeded-numbers";
import { chargeAiWork, reverseCharge } from "./credit-charges";
import {
  addPeriod,
  availableCredits,
  bringUpToDate,
  type CreditAccount,
  claimDailyCredits,
  endPeriod,
  grantCredits,
  newCreditAccount,
} from "./credits";

const credit = microcreditsPerCredit;
/**
 * A fraction is allowed; the random runs begin periods in the middle of a day.
 */
const day = (n: number) => new Date(Date.UTC(2026, 0, 1) + n * 86_400_000);

/** A thousand tokens read cost a tenth of a credit. */
const work = (account: CreditAccount, at: Date, credits: number) =>
  chargeAiWork(account, at, {
    label: "Work",
    model: "m",
    inputTokens: Math.round(credits * 10_000),
    outputTokens: 0,
  });

const gift = (account: CreditAccount, at: Date, credits: number) =>
  grantCredits(account, at, { source: "gift", amount: credits * credit, expiresAt: null, reason: "Gift" });

const history = ({ transactions }: CreditAccount) =>
  transactions.map(({ kind, source, balanceDelta }) => `${kind} ${source} ${balanceDelta / credit}`);

test("each period brings its credits when it begins, and what is left of the last one expires", () => {
  const account = newCreditAccount();
  addPeriod(account, day(0), "starter");
  addPeriod(account, day(30), "plus");
  bringUpToDate(account, day(0));
  work(account, day(1), 400);
  // The second period is issued before the first one's remainder expires, which fixes the order of
  // the last two lines: 1000 - 400 leaves 600 to expire.
  bringUpToDate(account, day(30));
  // A repeated call must book nothing: the period has its batch by now and the old batch is empty.
  bringUpToDate(account, day(31));
  expect(history(account)).toEqual([
    "issue membership 1000",
    "consume membership -400",
    "issue membership 2000",
    "expire membership -600",
  ]);
  expect(availableCredits(account, day(31))).toBe(2000 * credit);
  endPeriod(account, day(32));
  expect(history(account).at(-1)).toBe("forfeit membership -2000");
  expect(availableCredits(account, day(32))).toBe(0);
});

test("failed work is given back once, also what was spent beyond the balance and has been repaid since", () => {
  const account = newCreditAccount();
  gift(account, day(0), 5);
  // Only 5 credits are there, so 5 come from the gift and 3 become debt.
  const failed = work(account, day(1), 8);
  // The debt of 3 is paid first, which leaves 7 of the 10.
  gift(account, day(2), 10);
  expect(availableCredits(account, day(2))).toBe(7 * credit);
  reverseCharge(account, day(3), failed);
  // The second call finds the status "failed" and returns at once. One reversal gives 5 + 3 on top
  // of 7, hence 15 below.
  reverseCharge(account, day(3), failed);
  expect(history(account).slice(-2)).toEqual(["reverse gift 5", "reverse debt 3"]);
  expect(availableCredits(account, day(3))).toBe(15 * credit);
  expect(failed).toMatchObject({ status: "failed", settledAmount: 0 });
});

test("the history adds up to the balance, whatever happens", () => {
  // Gathers what the random runs have touched, so that the test fails if they stop reaching some
  // kind of entry. Debt is recorded by its source, since its entries share their kind with others.
  const kinds = new Set<string>();
  for (let run = 0; run < 40; run++) {
    const next = seededNumbers(`credits ${run}`);
    const account = newCreditAccount();
    addPeriod(account, day(next() * 20), "starter");
    let at = day(0);
    // The steps read the time when they are called, so each sees the value that the loop has just
    // set.
    const steps = [
      () => gift(account, at, Math.ceil(next() * 9)),
      () => claimDailyCredits(account, at),
      () => work(account, at, next() * 900),
      () => work(account, at, next() * 40),
      () => account.operations.length > 0 && reverseCharge(account, at, pick(account.operations, next())),
      () => addPeriod(account, new Date(at.getTime() + next() * 1e9), "starter"),
      () => endPeriod(account, at),
    ];
    for (let step = 0; step < 60; step++) {
      at = new Date(at.getTime() + next() * 4 * 86_400_000);
      // Expiries and new periods are booked only by this call. It has to follow the move in time,
      // or the sum below could miss credits that have run out.
      bringUpToDate(account, at);
      pick(steps, next())();
      const sum = account.transactions.reduce((total, { balanceDelta }) => total + balanceDelta, 0);
      expect(sum).toBe(availableCredits(account, at));
      // An account never owes credits and holds some at once.
      expect(account.debt === 0 || availableCredits(account, at) === -account.debt).toBe(true);
    }
    for (const { kind, source } of account.transactions) kinds.add(source === "debt" ? source : kind);
  }
  expect([...kinds].sort()).toEqual(["consume", "debt", "expire", "forfeit", "issue", "reverse"]);
});
