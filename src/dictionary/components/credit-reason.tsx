import { type ReactNode, useEffect, useEffectEvent } from "react";
import { MobileAiCreditBudget } from "@/account/credits-notices";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";

/** After AI work was refused: says what is the matter with the learner's credits, or its children when nothing is. */
export function CreditReason({ children }: { children?: ReactNode }) {
  const budget = useMobileAiCreditBudget();
  const readAgain = useEffectEvent(() => void budget.retry());
  // The balance that is known may be the one from before the refusal.
  useEffect(() => readAgain(), []);
  if (budget.loading || budget.error || budget.canGenerate) return children;
  return <MobileAiCreditBudget value={budget} />;
}
