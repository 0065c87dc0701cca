import { ZodError } from "zod";
import { isNetworkFailure } from "@/server/transport/network-failure";

/** What a learner is told about an import that failed. `otherwise` stands in for words that help nobody. */
export function importFailureText(error: unknown, otherwise: string) {
  if (isNetworkFailure(error)) return "请检查网络后重试。";
  return (error instanceof Error && !(error instanceof ZodError) && error.message) || otherwise;
}
