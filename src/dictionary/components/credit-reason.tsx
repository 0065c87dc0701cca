import { type ReactNode, useEffect, useEffectEvent } from "react";
import { MobileAiCreditBudget } from "@/account/credits-notices";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";

type CreditReasonProps = {
  /** The refusal in the server's words. */
  children?: ReactNode;
  /** The credits have been found to be its reason. */
  isKnown?: boolean;
  onFound?: () => void;
};

/**
 * After AI work was refused: says what is the matter with the learner's credits, or its children when nothing is. Once
 * that has been mended, as by a claim, the refusal is out of date and nothing is left to say.
 */
export function CreditReason({ children, isKnown = false, onFound }: CreditReasonProps) {
  const budget = useMobileAiCreditBudget();
  const readAgain = useEffectEvent(() => void budget.retry());
  // The balance that is known may be the one from before the refusal.
  useEffect(() => readAgain(), []);
  const isReason = !budget.loading && !budget.error && !budget.canGenerate;
  const tell = useEffectEvent(() => onFound?.());
  useEffect(() => {
    if (isReason) tell();
  }, [isReason]);
  if (isReason) return <MobileAiCreditBudget value={budget} />;
  return isKnown && budget.canGenerate ? null : children;
}
