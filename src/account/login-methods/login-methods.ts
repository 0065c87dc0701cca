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

/** What the server accepts. */
export const bindingInputSchema = z.object({
  kind: z.enum(["email", "phone"]),
  target: z.string().trim().min(1).max(320),
  locale: z.enum(["en-US", "zh-CN"]).optional(),
});
export const confirmBindingInputSchema = bindingInputSchema.extend({ code: z.string().regex(/^\d{6}$/) });
export type LoginMethodKind = z.infer<typeof bindingInputSchema>["kind"];

type BindingErrorCode = keyof (typeof accountBindingCopy)["en-US"]["errors"];
export const bindingErrorCodes = Object.keys(accountBindingCopy["en-US"].errors) as BindingErrorCode[];

/** The key of the message for a failed step, and how many seconds the server asks to wait. */
export function bindingErrorDetails(error: unknown): { code: BindingErrorCode; retryAfter: number } {
  const { appErrorCode, code, retryAfter } = readServerErrorData(error);
  const known = bindingErrorCodes.find((name) => name === (appErrorCode ?? code));
  return { code: known ?? "UNKNOWN", retryAfter: retryAfter ?? 0 };
}
