import { failureText } from "@/server/transport/failure-text";
import { isNetworkFailure, isStrangersAnswer } from "@/server/transport/network-failure";

/** What a learner is told about an import that failed. `otherwise` stands in for words that help nobody. */
export const importFailureText = (error: unknown, otherwise: string) =>
  isNetworkFailure(error) || isStrangersAnswer(error) ? "请检查网络后重试。" : failureText(error, otherwise);
