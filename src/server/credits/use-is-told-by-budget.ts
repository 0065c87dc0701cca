import { useEffect, useEffectEvent, useState } from "react";
import { readServerErrorData } from "../transport/server-error";
import { readAiCreditBudget } from "./credits-budget";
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
 * outlast the view that tells it. Work at a price is refused also when there are a few credits.
 */
export function useIsToldByBudget(failure: unknown, price = 0) {
  const isRefusal = isForBudget(failure);
  const rates = useMobileCreditRates(isRefusal);
  const wallet = useMobileCreditWallet(isRefusal);
  const [readAfter, setReadAfter] = useState<unknown>();

  const readAgain = useEffectEvent(async () => {
    // What is known may be from before the refusal; what is being read just now is not.
    const options = { cancelRefetch: false };
    await Promise.all([rates.refetch(options), wallet.refetch(options)]);
    setReadAfter(failure);
  });
  useEffect(() => {
    if (isForBudget(failure)) void readAgain();
  }, [failure]);

  const { loading, error, canGenerate, available = 0 } = readAiCreditBudget(rates, wallet);
  if (!isRefusal || loading || error) return false;
  return !canGenerate || (readAfter === failure && available >= price);
}
