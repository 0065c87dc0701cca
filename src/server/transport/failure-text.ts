import { ZodError } from "zod";
import { isNetworkFailure } from "./network-failure";

/** What a learner is told. A broken connection and an unreadable reply have words that help nobody. */
export function failureText(error: unknown) {
  if (isNetworkFailure(error)) return "检查网络后重试。";
  const isReadable = error instanceof Error && !(error instanceof ZodError);
  return isReadable ? error.message : "暂时无法加载，请稍后重试。";
}
