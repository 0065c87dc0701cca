import { randomUUID } from "node:crypto";
import {
  type CreditMembership,
  creditOffers,
  creditPeriodMs,
  microcreditsPerCredit,
} from "../../src/server/credits/credits";
import {
  type CreditAccount,
  type CreditRecords,
  chargeAiWork,
  grantCredits,
  type ImportItem,
  newCreditAccount,
  quoteImport,
  settleImport,
} from "../rules/credits";

function startMembership(account: CreditAccount, startsAt: Date, plan: CreditMembership) {
  const { name, credits } = creditOffers[plan];
  const endsAt = new Date(startsAt.getTime() + creditPeriodMs);
  const allowance = credits * microcreditsPerCredit;
  account.periods.push({ id: `period_${randomUUID()}`, plan, allowance, startsAt, endsAt });
  return { source: "membership", amount: allowance, expiresAt: endsAt, reason: `${name} membership` };
}

const day = 86_400_000;

/** A member in the middle of a period, with bought credits, finished work and imports in every state. */
function memberAccount(now: number) {
  const account = newCreditAccount();
  const at = (days: number) => new Date(now + days * day);
  const bought = creditOffers.topup.credits * microcreditsPerCredit;
  grantCredits(account, at(-40), { source: "purchase", amount: bought, expiresAt: null, reason: "Top-up" });
  grantCredits(account, at(-10), startMembership(account, at(-10), "plus"));
  startMembership(account, at(20), "plus");

  const model = "zav-standard";
  for (let work = 0; work < 14; work++)
    chargeAiWork(account, at(-9 + work / 2), {
      label: work % 3 ? "Sentence analysis" : "Zav conversation",
      model,
      inputTokens: 1200 + work * 310,
      outputTokens: work === 13 ? null : 400 + work * 45,
    });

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
  add("Interview with a lighthouse keeper", "media");
  return account;
}

export function seedCredits({ now }: { now: number }): CreditRecords {
  const at = new Date(now);
  const debtor = newCreditAccount();
  debtor.debt = 2 * microcreditsPerCredit;
  const welcomed = () => {
    const account = newCreditAccount();
    const amount = 20 * microcreditsPerCredit;
    grantCredits(account, at, { source: "gift", amount, expiresAt: null, reason: "Welcome" });
    return account;
  };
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
