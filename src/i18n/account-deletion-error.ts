import { accountDeletionCopy } from "./account-copy";

const messages = accountDeletionCopy["en-US"].errors;
export type DeletionErrorCode = keyof typeof messages;

const member = (value: unknown, name: string): unknown =>
  typeof value === "object" && value !== null ? (value as Record<string, unknown>)[name] : undefined;

/** The key of the message for a failed step: what the server names, or the message of the error itself. */
export function deletionErrorCode(error: unknown): DeletionErrorCode {
  const named = member(member(error, "data"), "appErrorCode");
  // Present but null means that the server has no name for it; the message is not asked then.
  const code = named === undefined ? member(error, "message") : named;
  return typeof code === "string" && Object.hasOwn(messages, code) ? (code as DeletionErrorCode) : "UNKNOWN";
}

/** Seconds until another code may be sent; 0 when the server set no wait. */
export function deletionRetryAfter(error: unknown): number {
  const wait = member(member(error, "data"), "retryAfter");
  return typeof wait === "number" && Number.isFinite(wait) && wait > 0 ? wait : 0;
}
