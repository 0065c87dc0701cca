import type { ReactNode } from "react";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";
import { MobileAiCreditBudget } from "./credits-notices";

/** After AI work was refused: says what is the matter with the learner's credits, or its children when nothing is. */
export function CreditReason({ children }: { children?: ReactNode }) {
  const budget = useMobileAiCreditBudget();
  const isReason = !budget.loading && !budget.error && !budget.canGenerate;
  return isReason ? <MobileAiCreditBudget value={budget} /> : children;
}
