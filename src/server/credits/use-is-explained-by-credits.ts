import { useEffect, useEffectEvent, useState } from "react";
import { readServerErrorData } from "../transport/server-error";
import { readAiCreditBudget } from "./credits-budget";
import { useMobileCreditRates, useMobileCreditWallet } from "./queries";

/** By their codes. Where sound or a reply arrives in pieces, the server refuses in these words alone. */
const refusals: Record<string, string> = {
  INSUFFICIENT_CREDITS: "Not enough available credits.",
  CREDITS_PAUSED: "AI generation is paused.",
};

/** Whether the server refused paid work for the state of the learner's credits. */
export function isForCredits(failure: unknown) {
  const { code, appErrorCode } = readServerErrorData(failure);
  return (
    code === "PAYMENT_REQUIRED" ||
    Object.hasOwn(refusals, appErrorCode ?? "") ||
    (failure instanceof Error && Object.values(refusals).includes(failure.message))
  );
}

function usableCredits(...answers: Parameters<typeof readAiCreditBudget>) {
  const { canGenerate, available = 0 } = readAiCreditBudget(...answers);
  return canGenerate ? available : 0;
}

/**
 * True while the credits notice explains this failure, or once credits have come back. Call it where the error is kept:
 * the view that shows it may be gone by then.
 */
export function useIsExplainedByCredits(failure: unknown) {
  const isRefusal = isForCredits(failure);
  const rates = useMobileCreditRates(isRefusal);
  const wallet = useMobileCreditWallet(isRefusal);
  const { loading, error, canGenerate } = readAiCreditBudget(rates, wallet);

  // Work can be refused although some credits are left, so only more of them are a recovery.
  const [refused, setRefused] = useState<{ failure: unknown; usable?: number }>();
  const readAgain = useEffectEvent(async () => {
    // What is known may be from before the refusal; what is being read just now is not.
    const options = { cancelRefetch: false };
    const answers = await Promise.all([rates.refetch(options), wallet.refetch(options)]);
    const isRead = answers.every(({ isSuccess }) => isSuccess);
    setRefused({ failure, usable: isRead ? usableCredits(...answers) : undefined });
  });
  useEffect(() => {
    if (isForCredits(failure)) void readAgain();
  }, [failure]);

  const isRead = isRefusal && !loading && !error;
  const usable = usableCredits(rates, wallet);
  const isLatest = refused?.failure === failure;
  // Where that reading has failed, the next one counts.
  if (isLatest && isRead && refused?.usable === undefined) setRefused({ failure, usable });
  const hasMore = isLatest && usable > (refused?.usable ?? usable);
  return isRead && (!canGenerate || hasMore);
}
