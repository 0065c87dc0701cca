import { failureText } from "@/server/transport/failure-text";
import { isNetworkFailure, isStrangersAnswer } from "@/server/transport/network-failure";

/** The storage refuses a file with a number, which helps no learner. */
export class StorageRefusal extends Error {
  override name = "StorageRefusal";

  constructor(status: number | undefined) {
    super(`Local file upload failed with HTTP ${status || "unknown"}.`);
  }
}

/** What a learner is told about an import that failed. `otherwise` stands in for words that help nobody. */
export function importFailureText(error: unknown, otherwise: string) {
  if (isNetworkFailure(error) || isStrangersAnswer(error)) return "请检查网络后重试。";
  return error instanceof StorageRefusal ? otherwise : failureText(error, otherwise);
}
