/*
 * Builds the credit accounts of four learners by running the credit rules at chosen moments
 * instead of writing out balances. The rules work on the account object they are given, so each
 * step starts from what the earlier ones left there. `memberAccount` replays past weeks for
 * `usr_learner`; the other accounts are empty or begin with a gift.
 */
import { creditOffers, microcreditsPerCredit } from "../../src/server/credits/credits";
import { chargeAiWork, quoteImport, reverseCharge, settleImport } from "../rules/credit-charges";
import {
  addPeriod,
  bringUpToDate,
  type CreditRecords,
  claimDailyCredits,
  endPeriod,
  grantCredits,
  type ImportItem,
  newCreditAccount,
} from "../rules/credits";

const day = 86_400_000;

/** A member in the middle of a period, with a history of every kind, finished work and imports in every state. */
function memberAccount(now: number) {
  const account = newCreditAccount();
  const at = (days: number) => new Date(now + days * day);
  const bought = creditOffers.topup.credits * microcreditsPerCredit;
  grantCredits(account, at(-40), { source: "purchase", amount: bought, expiresAt: null, reason: "Top-up" });
  claimDailyCredits(account, at(-33));
  addPeriod(account, at(-25), "starter");
  bringUpToDate(account, at(-25));
  endPeriod(account, at(-10));
  addPeriod(account, at(-10), "plus");
  // Dated 20 days ahead of `now`, unlike the steps before it.
  addPeriod(account, at(20), "plus");

  const model = "zav-standard";
  // Fourteen charges half a day apart: the first is 9 days old, the last 2.5, which keeps them
  // ahead of the update at 2 days. Numbers 0, 3, 6, 9 and 12 are conversations; 12 is also
  // reversed, and 13 has no output count.
  for (let work = 0; work < 14; work++) {
    const finishedAt = at(-9 + work / 2);
    bringUpToDate(account, finishedAt);
    const operation = chargeAiWork(account, finishedAt, {
      label: work % 3 ? "Sentence analysis" : "Zav conversation",
      model,
      inputTokens: 1200 + work * 310,
      outputTokens: work === 13 ? null : 400 + work * 45,
    });
    if (work === 12) reverseCharge(account, finishedAt, operation);
  }
  bringUpToDate(account, at(-2));

  // Returns the very object that it put into the list, so that quoting and settling work on the
  // listed import. The id comes from the length before the push: the first is `import_1`.
  const add = (label: string, type: ImportItem["type"]) => {
    const item: ImportItem = {
      id: `import_${account.imports.length + 1}`,
      label,
      type,
      status: "measuring",
      measuredAmount: null,
      operationId: null,
    };
    account.imports.push(item);
    return item;
  };
  const finished = add("Morning walk with a baker", "media");
  quoteImport(account, at(-2), finished, 754);
  settleImport(account, at(-2), finished);
  quoteImport(account, at(-0.1), add("A short history of tea", "document"), 8120);
  // Neither quoted nor settled, so it stays at "measuring" with no amount.
  add("Interview with a lighthouse keeper", "media");
  return account;
}

export function seedCredits({ now }: { now: number }): CreditRecords {
  const at = new Date(now);
  // A function, because the second learner and the debtor need separate accounts: the charge below
  // must reach only one.
  const welcomed = () => {
    const account = newCreditAccount();
    const amount = 20 * microcreditsPerCredit;
    grantCredits(account, at, { source: "gift", amount, expiresAt: null, reason: "Welcome" });
    return account;
  };
  const debtor = welcomed();
  // Two credits more than there were.
  chargeAiWork(debtor, at, {
    label: "Zav conversation",
    model: "zav-standard",
    inputTokens: 100_000,
    outputTokens: 30_000,
  });
  return {
    mode: "credits",
    rechargeContact: null,
    accounts: {
      usr_learner: memberAccount(now),
      usr_second: welcomed(),
      usr_spent: newCreditAccount(),
      usr_debt: debtor,
    },
  };
}
