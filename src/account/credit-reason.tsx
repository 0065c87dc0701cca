import type { ReactNode } from "react";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";
import { readServerErrorData } from "@/server/transport/server-error";
import { MobileAiCreditBudget, MoreCredits } from "./credits-notices";

type CreditReasonProps = {
  failure: unknown;
  /** What `useIsExplainedByCredits` says of the failure. */
  isExplained: boolean;
  /** Tell of the failure itself. */
  children?: ReactNode;
};

/** After paid work has failed: what is the matter with the learner's credits, or else its children. */
export function CreditReason({ failure, isExplained, children }: CreditReasonProps) {
  if (isExplained) return <CreditState />;
  return (
    <>
      {children}
      {readServerErrorData(failure).appErrorCode === "INSUFFICIENT_CREDITS" && <MoreCredits />}
    </>
  );
}

const CreditState = () => <MobileAiCreditBudget value={useMobileAiCreditBudget()} />;
