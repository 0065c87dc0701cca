import { z } from "zod";
import { accountBindingCopy } from "@/i18n/account-copy";
import { readServerErrorData } from "@/server/transport/server-error";

/** An account without one may lack the field itself. */
const address = z
  .string()
  .nullish()
  .transform((text) => text ?? null);

export const loginMethodsSchema = z.object({
  email: address,
  phone: address,
  canBindEmail: z.boolean(),
  canBindPhone: z.boolean(),
});
export type LoginMethods = z.infer<typeof loginMethodsSchema>;
export type LoginMethodKind = "email" | "phone";

const messages = accountBindingCopy["en-US"].errors;
type BindingErrorCode = keyof typeof messages;

/** The key of the message for a failed step, and how many seconds the server asks to wait. */
export function bindingErrorDetails(error: unknown): { code: BindingErrorCode; retryAfter: number } {
  const { appErrorCode, code, retryAfter } = readServerErrorData(error);
  const named = appErrorCode ?? code;
  const known = named !== undefined && Object.hasOwn(messages, named);
  return { code: known ? (named as BindingErrorCode) : "UNKNOWN", retryAfter: retryAfter ?? 0 };
}
