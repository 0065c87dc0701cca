import { foreignWords } from "@/i18n/fill-copy";
import { failureText } from "@/server/transport/failure-text";

const unanswered = "Zav 暂时无法回答，请重试。";

/** Why there is no reply, as copy for a widget that localizes. */
export function zavErrorMessage(error: unknown) {
  if (typeof error === "string") return foreignWords(error, unanswered);
  // The chat library quotes all that it could not read.
  const isUnreadable = error instanceof Error && error.name === "AI_TypeValidationError";
  return failureText(isUnreadable ? undefined : error, unanswered);
}
