import { useStudyRefresh } from "../cache/use-study-refresh";
import type { MobileCreditRates, MobileCreditWallet } from "./credits-records";
import { useMobileCreditRates, useMobileCreditWallet } from "./queries";

/** The state of a query, as far as the budget depends on it. */
type Answer<Data> = { data: Data | undefined; status: "pending" | "success" | "error" };

/** Whether AI work may start now. The server decides in the end; this keeps buttons from promising too much. */
export function readAiCreditBudget(rates: Answer<MobileCreditRates>, wallet: Answer<MobileCreditWallet>) {
  const mode = rates.data && (rates.data.mode === "credits" ? "credits" : "paused");
  const paying = mode === "credits";
  const failed = rates.status === "error" || wallet.status === "error";
  const available = failed ? undefined : wallet.data?.available;
  return {
    /** Absent until the rate card has arrived. */
    mode,
    /** Microcredits; negative while the learner owes some. */
    available,
    loading: rates.status === "pending" || (paying && wallet.status === "pending"),
    error: rates.status === "error" || (paying && wallet.status === "error"),
    canGenerate: paying && available !== undefined && available > 0,
  } as const;
}

export type MobileAiCreditBudgetState = ReturnType<typeof useMobileAiCreditBudget>;

export function useMobileAiCreditBudget() {
  const rates = useMobileCreditRates();
  // A paused learner still sees the balance.
  const wallet = useMobileCreditWallet(rates.data !== undefined);
  const budget = readAiCreditBudget(rates, wallet);
  async function retry() {
    await rates.refetch();
    if (budget.mode) await wallet.refetch();
  }
  useStudyRefresh(() => {
    // Credits may have come while the app was away. But while there are enough, a read that fails on a waking network must
    // not hide them.
    if (!budget.canGenerate) void retry();
  });
  return { ...budget, retry };
}
