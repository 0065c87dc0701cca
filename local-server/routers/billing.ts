/*
 * Answers questions about a learner's credits: rates, balance, membership, past entries and the
 * daily claim. Apart from the rates, each procedure runs on `accountProcedure`, which looks up the
 * account of the signed-in user and fixes the moment of the request before the procedure begins.
 * The rules of counting and claiming live in the imported helpers, while the code here picks
 * fields, sorts and cuts pages.
 */
import { z } from "zod";
import { creditRates } from "../../src/server/credits/credits";
import { summarizeCreditBatches } from "../../src/server/credits/credits-accounting";
import {
  availableCredits,
  claimDailyCredits,
  creditAccount,
  dailyClaimState,
  periodAt,
} from "../rules/credits";
import { protectedProcedure, refusal, router } from "../trpc";

/**
 * The clock is read once, so that every figure in one reply holds for the same moment; `wallet`,
 * for one, compares four things with `at`.
 */
const accountProcedure = protectedProcedure.use(({ ctx, next }) => {
  const now = new Date(ctx.now());
  return next({ ctx: { ...ctx, at: now, account: creditAccount(ctx.world.credits, ctx.user.id, now) } });
});

const pageInput = z.object({ page: z.int().min(1), limit: z.int().min(1).max(100) });

/**
 * Pages count from 1: page 3 with a limit of 20 gives rows 40 to 59. A page past the end is an
 * empty list with the true total.
 */
const pageOf = <Row>(rows: Row[], { page, limit }: z.infer<typeof pageInput>) => ({
  list: rows.slice((page - 1) * limit, page * limit),
  total: rows.length,
  page,
  limit,
});

export const billingRouter = router({
  rates: protectedProcedure.query(({ ctx: { world } }) => ({
    mode: world.credits.mode,
    version: creditRates.version,
    mediaMinute: creditRates.mediaMinute,
    documentThousandWords: creditRates.documentThousandWords,
    rechargeContact: world.credits.rechargeContact,
  })),

  wallet: accountProcedure.query(({ ctx: { account, at } }) => ({
    ...summarizeCreditBatches(account.batches, at),
    available: availableCredits(account, at),
    debt: account.debt,
    membershipPeriod: periodAt(account, at) ?? null,
    upcomingPeriods: account.periods.filter(({ startsAt }) => startsAt > at),
  })),

  /** The plan in force, and how long its benefits last with the periods that follow it. */
  membership: accountProcedure.query(({ ctx: { account, at } }) => {
    const period = periodAt(account, at);
    if (!period) return null;
    const { plan, startsAt, endsAt } = period;
    // Takes the latest end of all periods on the account, whatever their plan. If the present one
    // ends on 1 March and the next on 1 April, `endsAt` says March and `accessEndsAt` April.
    const ends = account.periods.map((each) => each.endsAt.getTime());
    return { plan, startsAt, endsAt, accessEndsAt: new Date(Math.max(...ends)) };
  }),

  transactions: accountProcedure.input(pageInput).query(({ ctx: { account }, input }) =>
    pageOf(
      // Of entries of one moment, the last written comes first.
      account.transactions.toReversed().sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime()),
      input,
    ),
  ),

  operation: accountProcedure.input(z.object({ id: z.string() })).query(({ ctx: { account }, input }) => {
    // Searches the learner's own account alone, so the id of somebody else's operation is answered
    // as not found.
    const operation = account.operations.find(({ id }) => id === input.id);
    if (!operation) throw refusal("NOT_FOUND", "No such credit operation");
    const { id, label, status, settledAmount, rates, usage } = operation;
    // A count of 0 is a report, null is not. One null is enough for the anomaly, while an
    // operation with no usage at all passes.
    const reported = usage.every(
      ({ inputTokens, outputTokens }) => inputTokens !== null && outputTokens !== null,
    );
    return { id, label, status, settledAmount, rates, usage, anomaly: reported ? null : "missing_ai_usage" };
  }),

  importQuotes: accountProcedure.input(pageInput).query(({ ctx: { account }, input }) =>
    pageOf(
      account.imports.toReversed().map(({ operationId, ...item }) => {
        // An import whose operation is missing or has no quote stays in the list, with null for
        // the operation.
        const operation = account.operations.find(({ id }) => id === operationId);
        return { item, operation: operation?.quote ? { id: operation.id, ...operation.quote } : null };
      }),
      input,
    ),
  ),

  dailyClaim: accountProcedure.query(({ ctx: { account, at } }) => dailyClaimState(account, at)),

  claimDailyCredits: accountProcedure.mutation(({ ctx: { account, at } }) => claimDailyCredits(account, at)),
});
