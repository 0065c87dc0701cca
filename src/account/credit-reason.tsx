import { type ReactNode, useEffect, useEffectEvent } from "react";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";
import { MobileAiCreditBudget } from "./credits-notices";

/** After AI work was refused: says what is the matter with the learner's credits, or its children when nothing is. */
export function CreditReason({ children }: { children?: ReactNode }) {
  const budget = useMobileAiCreditBudget();
  const readAgain = useEffectEvent(() => void budget.retry());
  // The balance that is known may be the one from before the refusal.
  useEffect(() => readAgain(), []);
  const isReason = !budget.loading && !budget.error && !budget.canGenerate;
  return isReason ? <MobileAiCreditBudget value={budget} /> : children;
}
