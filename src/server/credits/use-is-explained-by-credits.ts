import { useEffect, useEffectEvent, useState } from "react";
import { readServerErrorData } from "../transport/server-error";
import { readAiCreditBudget } from "./credits-budget";
import { useMobileCreditRates, useMobileCreditWallet } from "./queries";

/** By their codes. Where sound or a reply arrives in pieces, the server refuses in these words alone. */
const refusals: Record<string, string> = {
  INSUFFICIENT_CREDITS: "Not enough available credits.",
  CREDITS_PAUSED: "AI generation is paused.",
};

const isForCredits = (failure: unknown) =>
  Object.hasOwn(refusals, readServerErrorData(failure).appErrorCode ?? "") ||
  (failure instanceof Error && Object.values(refusals).includes(failure.message));

/**
 * True while the credits notice explains this failure, or once credits have come back. Call it where the error is kept:
 * the view that shows it may be gone by then.
 */
export function useIsExplainedByCredits(failure: unknown) {
  const isRefusal = isForCredits(failure);
  const rates = useMobileCreditRates(isRefusal);
  const wallet = useMobileCreditWallet(isRefusal);
  const { loading, error, canGenerate, available = 0 } = readAiCreditBudget(rates, wallet);
  const isKnown = isRefusal && !loading && !error;

  // Work can be refused although some credits are left, so only more of them are a recovery.
  const usable = canGenerate ? available : 0;
  const [least, setLeast] = useState<{ failure: unknown; usable: number }>({ failure: undefined, usable: 0 });
  if (isKnown && (least.failure !== failure || usable < least.usable)) setLeast({ failure, usable });

  const readAgain = useEffectEvent(() => {
    // What is known may be from before the refusal; what is being read just now is not.
    const options = { cancelRefetch: false };
    void rates.refetch(options);
    void wallet.refetch(options);
  });
  useEffect(() => {
    if (isForCredits(failure)) readAgain();
  }, [failure]);

  return isKnown && (!canGenerate || usable > least.usable);
}
