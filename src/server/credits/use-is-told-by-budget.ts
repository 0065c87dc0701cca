import { useEffect, useEffectEvent, useState } from "react";
import { readServerErrorData } from "../transport/server-error";
import { type AiCreditBudget, readAiCreditBudget } from "./credits-budget";
import { useMobileCreditRates, useMobileCreditWallet } from "./queries";

/** By their codes. Where sound or a reply arrives in pieces, the server refuses in these words alone. */
const refusals: Record<string, string> = {
  INSUFFICIENT_CREDITS: "Not enough available credits.",
  CREDITS_PAUSED: "AI generation is paused.",
};

const isForBudget = (failure: unknown) =>
  Object.hasOwn(refusals, readServerErrorData(failure).appErrorCode ?? "") ||
  (failure instanceof Error && Object.values(refusals).includes(failure.message));

/**
 * Whether a failure needs no words of its own any more: it was a refusal for want of credits or in a pause of AI work,
 * and the budget either shows that itself or has recovered since. To be asked where the failure is kept, which may
 * outlast the view that tells it.
 */
export function useIsToldByBudget(failure: unknown) {
  const isRefusal = isForBudget(failure);
  const rates = useMobileCreditRates(isRefusal);
  const wallet = useMobileCreditWallet(isRefusal);
  const [refused, setRefused] = useState<{ failure: unknown; budget: AiCreditBudget }>();

  const readRefused = useEffectEvent(async () => {
    // What is known may be from before the refusal; what is being read just now is not.
    const options = { cancelRefetch: false };
    const [readRates, readWallet] = await Promise.all([rates.refetch(options), wallet.refetch(options)]);
    setRefused({ failure, budget: readAiCreditBudget(readRates, readWallet) });
  });
  useEffect(() => {
    if (isForBudget(failure)) void readRefused();
  }, [failure]);

  const budget = readAiCreditBudget(rates, wallet);
  if (!isRefusal || budget.loading || budget.error) return false;
  if (!budget.canGenerate) return true;
  if (!refused || refused.failure !== failure || refused.budget.error) return false;
  // Work at a price is refused also when there are a few credits, so it is their growth that counts.
  const { canGenerate, available = 0 } = refused.budget;
  return !canGenerate || (budget.available ?? 0) > available;
}
