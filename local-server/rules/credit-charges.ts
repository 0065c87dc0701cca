import { randomUUID } from "node:crypto";
import { creditQuoteLifetimeMs, creditRates } from "../../src/server/credits/credits";
import {
  aiCreditCost,
  allocateCredits,
  importCreditCost,
  summarizeCreditBatches,
} from "../../src/server/credits/credits-accounting";
import {
  bookEntry,
  type CreditAccount,
  type CreditOperation,
  grantCredits,
  type ImportItem,
  sourceOf,
} from "./credits";

function spend(account: CreditAccount, now: Date, cost: number, operation: CreditOperation) {
  const entry = {
    kind: "consume",
    reason: operation.label,
    createdAt: now,
    operationId: operation.id,
  } as const;
  const covered = Math.min(cost, summarizeCreditBatches(account.batches, now).available);
  for (const { batchId, amount } of allocateCredits(account.batches, covered, now)) {
    const batch = account.batches.find(({ id }) => id === batchId);
    if (!batch) continue;
    batch.remaining -= amount;
    bookEntry(account, { ...entry, ...sourceOf(batch), balanceDelta: -amount, batchId });
  }
  if (cost === covered) return;
  // The cost of a reply is not known before it is written, so the last one may go beyond the balance.
  account.debt += cost - covered;
  bookEntry(account, { ...entry, source: "debt", balanceDelta: covered - cost });
}

type NewOperation = Pick<CreditOperation, "label" | "rates"> & Partial<CreditOperation>;

function addOperation(account: CreditAccount, work: NewOperation) {
  const id = `op_${randomUUID()}`;
  const operation: CreditOperation = {
    id,
    requestId: null,
    status: "quoted",
    settledAmount: 0,
    usage: [],
    quote: null,
    ...work,
  };
  account.operations.push(operation);
  return operation;
}

/** The work is done, and its cost is taken. */
function settle(account: CreditAccount, now: Date, cost: number, operation: CreditOperation) {
  operation.status = "settled";
  operation.settledAmount = cost;
  spend(account, now, cost, operation);
  return operation;
}

export type AiRates = Pick<
  typeof creditRates,
  "version" | "aiThousandInputTokens" | "aiThousandOutputTokens"
>;

type AiWork = {
  label: string;
  model: string;
  inputTokens: number | null;
  outputTokens: number | null;
  /** The same request is charged once, however often it arrives. */
  requestId?: string;
  rates?: AiRates;
};

/** Charges finished AI work and returns the operation that the reply names. */
export function chargeAiWork(account: CreditAccount, now: Date, work: AiWork) {
  const { label, requestId = null, rates = creditRates, ...usage } = work;
  const charged = requestId && account.operations.find((operation) => operation.requestId === requestId);
  if (charged) return charged;
  const cost = aiCreditCost(usage.inputTokens, usage.outputTokens, rates).microcredits;
  const entry = {
    requestId,
    label,
    rates: { version: rates.version },
    usage: [{ callKey: "reply", ...usage }],
  };
  return settle(account, now, cost, addOperation(account, entry));
}

type Speech = { requestId: string; label: string; cost: number; rateVersion: string };

/** Charges speech at the price that the learner has agreed to. */
export function chargeSpeech(account: CreditAccount, now: Date, speech: Speech) {
  const { requestId, label, cost, rateVersion } = speech;
  settle(account, now, cost, addOperation(account, { requestId, label, rates: { version: rateVersion } }));
}

/** Gives back what work had cost that failed in the end. Credits that have expired since are gone all the same. */
export function reverseCharge(account: CreditAccount, now: Date, operation: CreditOperation) {
  if (operation.status !== "settled") return;
  operation.status = "failed";
  const charges = account.transactions.filter(
    ({ kind, operationId }) => kind === "consume" && operationId === operation.id,
  );
  for (const { balanceDelta, batchId, source } of charges) {
    const spent = account.batches.find(({ id }) => id === batchId) ?? { source, expiresAt: null };
    if (spent.expiresAt && spent.expiresAt <= now) continue;
    operation.settledAmount += balanceDelta;
    grantCredits(account, now, {
      source: spent.source,
      expiresAt: spent.expiresAt,
      amount: -balanceDelta,
      reason: operation.label,
      operationId: operation.id,
    });
  }
}

/** Names the price of an import once its length is known. */
export function quoteImport(account: CreditAccount, now: Date, item: ImportItem, measuredAmount: number) {
  const { id } = addOperation(account, {
    label: item.label,
    rates: { version: creditRates.version },
    quote: {
      quotedAmount: importCreditCost(item.type, measuredAmount),
      quoteExpiresAt: new Date(now.getTime() + creditQuoteLifetimeMs),
    },
  });
  Object.assign(item, { status: "quoted", measuredAmount, operationId: id });
}

/** Takes the quoted price when the import is done. */
export function settleImport(account: CreditAccount, now: Date, item: ImportItem) {
  const operation = account.operations.find(({ id }) => id === item.operationId);
  if (!operation?.quote || operation.status === "settled") return;
  item.status = "completed";
  settle(account, now, operation.quote.quotedAmount, operation);
}
