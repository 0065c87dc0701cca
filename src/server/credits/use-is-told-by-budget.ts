import { useEffect, useEffectEvent, useState } from "react";
import { readServerErrorData } from "../transport/server-error";
import { CreditError } from "./credits";
import { useMobileCreditWallet } from "./queries";

const lack = new CreditError("INSUFFICIENT_CREDITS");

/** Where sound or a reply arrives in pieces, the server refuses without a code. */
const isForLackOfCredits = (failure: unknown) =>
  readServerErrorData(failure).appErrorCode === lack.code ||
  (failure instanceof Error && failure.message === lack.message);

/**
 * Whether a failure needs no words of its own any more: it was a refusal for want of credits, and the balance either
 * shows that itself or has grown since. To be asked where the failure is kept, which may outlast the view that tells it.
 */
export function useIsToldByBalance(failure: unknown) {
  const isRefusal = isForLackOfCredits(failure);
  const wallet = useMobileCreditWallet(isRefusal);
  // Work at a price is refused also when there are a few credits, so it is the growth that counts.
  const [refused, setRefused] = useState<{ failure: unknown; available: number }>();

  const readRefused = useEffectEvent(async () => {
    // The balance that is known may be the one from before the refusal.
    const { isSuccess, data } = await wallet.refetch();
    if (isSuccess) setRefused({ failure, available: data.available });
  });
  useEffect(() => {
    if (isForLackOfCredits(failure)) void readRefused();
  }, [failure]);

  if (!isRefusal || !wallet.isSuccess) return false;
  const { available } = wallet.data;
  const hasGrown = refused !== undefined && refused.failure === failure && available > refused.available;
  return available <= 0 || hasGrown;
}
