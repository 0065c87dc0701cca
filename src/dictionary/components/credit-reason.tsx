import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { MobileAiCreditBudget } from "@/account/credits-notices";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";

/**
 * After AI work was refused: says what is the matter with the learner's credits, or its children when nothing is. Once
 * that has been mended, as by a claim, the refusal is out of date and nothing is left to say.
 */
export function CreditReason({ children }: { children?: ReactNode }) {
  const budget = useMobileAiCreditBudget();
  const readAgain = useEffectEvent(() => void budget.retry());
  // The balance that is known may be the one from before the refusal.
  useEffect(() => readAgain(), []);
  const isReason = !budget.loading && !budget.error && !budget.canGenerate;
  const [wasReason, setWasReason] = useState(isReason);
  if (isReason && !wasReason) setWasReason(true);
  if (!isReason) return budget.canGenerate && wasReason ? null : children;
  return <MobileAiCreditBudget value={budget} />;
}
