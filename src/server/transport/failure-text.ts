import { ZodError } from "zod";
import { isNetworkFailure } from "./network-failure";
import { readServerErrorData } from "./server-error";

/** The server words its refusals in English. */
const refusals = new Map<string | null | undefined, string>([
  ["INSUFFICIENT_CREDITS", "积分不足，已有内容仍可免费查看"],
  ["CREDITS_PAUSED", "AI 生成暂时暂停"],
]);

/** What a learner is told. A broken connection and an unreadable reply have words that help nobody. */
export function failureText(error: unknown) {
  if (isNetworkFailure(error)) return "检查网络后重试。";
  const refusal = refusals.get(readServerErrorData(error).appErrorCode);
  if (refusal) return refusal;
  const isReadable = error instanceof Error && !(error instanceof ZodError);
  return isReadable ? error.message : "暂时无法加载，请稍后重试。";
}
