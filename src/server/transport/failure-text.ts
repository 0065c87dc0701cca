import { foreignWords } from "@/i18n/fill-copy";
import { isNetworkFailure, isStrangersAnswer } from "./network-failure";
import { readServerErrorData } from "./server-error";

/** The server words its refusals in English. */
const refusals = new Map<string | null | undefined, string>([
  ["INSUFFICIENT_CREDITS", "积分不足，已有内容仍可免费查看"],
  ["CREDITS_PAUSED", "AI 生成暂时暂停"],
]);

/** What a check of records refuses, here or at the server, comes as a list for programs. */
const listForPrograms = /^\[\s*\{\s*"/;

/** Why something failed, as far as it can be told: as Chinese copy, or in the words of the refusal. */
export function failureReason(error: unknown) {
  if (isNetworkFailure(error) || isStrangersAnswer(error)) return "检查网络后重试。";
  const refusal = refusals.get(readServerErrorData(error).appErrorCode);
  if (refusal) return refusal;
  return error instanceof Error && !listForPrograms.test(error.message) ? error.message : "";
}

/**
 * What a learner is told, as copy for a widget that localizes or for the copy accessor. `otherwise` takes the place of
 * words that help nobody, or not in the learner's language.
 */
export const failureText = (error: unknown, otherwise = "暂时无法加载，请稍后重试。") =>
  foreignWords(failureReason(error), otherwise);
