/*
 * Shows a signed-in learner which addresses the account has and adds a missing email or phone
 * number by means of a code. Sending and confirming both pass the input through bindingTarget, so
 * the address is judged again at confirmation and the code is checked under the same normalised
 * form that it was sent to. A refusal leaves as BAD_REQUEST with an app error code, and the user
 * record changes only after the code has passed.
 */
import { z } from "zod";
import { bindingInputSchema, confirmBindingInputSchema } from "../../src/account/login-methods/login-methods";
import type { User } from "../records/accounts";
import { placeholderDomain } from "../records/accounts";
import { checkCode, secondsBetweenCodes, sendCode } from "../rules/verification-codes";
import { type LearnerContext, protectedProcedure, refusal } from "../trpc";

type Binding = z.infer<typeof bindingInputSchema>;

const refused = (appErrorCode: string) => refusal("BAD_REQUEST", appErrorCode, { appErrorCode });

/**
 * An email at the placeholder domain counts as none, so such an account can still bind one.
 */
const ownEmail = ({ email }: User) => (email.endsWith(`@${placeholderDomain}`) ? null : email);

const loginMethods = (user: User) => ({
  email: ownEmail(user),
  // The sign-in library leaves the field out of an account that was made without a number.
  phone: user.phoneNumber ?? null,
  canBindEmail: ownEmail(user) === null,
  canBindPhone: !user.phoneNumber,
});

/** The address as it is kept, if this account may have it. */
function bindingTarget({ world, user }: LearnerContext, { kind, target }: Binding) {
  const methods = loginMethods(user);
  if (!(kind === "email" ? methods.canBindEmail : methods.canBindPhone)) throw refused("BINDING_NOT_ALLOWED");
  // Spaces and hyphens go first, then a leading 86 or +86, but only before a 1. Both "+86
  // 138-0000-0000" and "13800000000" come to 13800000000, and the next line puts +86 in front.
  const digits = target.replace(/[\s-]/g, "").replace(/^(\+?86)(?=1)/, "");
  const address = kind === "email" ? target.toLowerCase() : `+86${digits}`;
  const valid = kind === "email" ? z.email().safeParse(address).success : /^\+861[3-9]\d{9}$/.test(address);
  if (!valid) throw refused("BINDING_INVALID_TARGET");
  const isTaken = world.signIn.user.some(
    (other) => other.id !== user.id && (other.email === address || other.phoneNumber === address),
  );
  if (isTaken) throw refused("BINDING_TARGET_USED");
  return address;
}

const reasons = {
  expired: "BINDING_CODE_EXPIRED",
  exhausted: "BINDING_ATTEMPTS_EXHAUSTED",
  wrong: "BINDING_CODE_INVALID",
};

/** Addresses by which an account is reached. */
export const signInProcedures = {
  getLoginMethods: protectedProcedure.query(({ ctx }) => loginMethods(ctx.user)),

  sendBindingOtp: protectedProcedure.input(bindingInputSchema).mutation(({ ctx, input }) => {
    const target = bindingTarget(ctx, input);
    sendCode(ctx, { purpose: "link", address: target }, input.locale ?? "en-US");
    return { target, retryAfter: secondsBetweenCodes };
  }),

  confirmBinding: protectedProcedure.input(confirmBindingInputSchema).mutation(({ ctx, input }) => {
    const address = bindingTarget(ctx, input);
    const problem = checkCode(ctx, { purpose: "link", address }, input.code);
    // Throwing here keeps a failed code from reaching the assignments below.
    if (problem) throw refused(reasons[problem]);
    const { user } = ctx;
    if (input.kind === "email") Object.assign(user, { email: address, emailVerified: true });
    else Object.assign(user, { phoneNumber: address, phoneNumberVerified: true });
    return loginMethods(user);
  }),
};
