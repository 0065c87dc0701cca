/*
 * Issues six-digit codes and checks what a learner types against them, with the world's
 * verificationCodes as shared state. Both functions look a record up by learner, purpose and
 * address together. Sending replaces the record it finds, and a correct entry removes it, so that
 * a code counts once.
 */
import { randomInt } from "node:crypto";
import type { VerificationCode } from "../records/verification-codes";
import { type LearnerContext, refusal } from "../trpc";

const second = 1000;
const codeLasts = 300 * second;
export const secondsBetweenCodes = 60;
const mostTries = 5;

type Claim = Pick<VerificationCode, "purpose" | "address">;
type Sender = LearnerContext & { deliver: (address: string, code: string, locale: string | null) => void };

const find = ({ world, user }: LearnerContext, { purpose, address }: Claim) =>
  world.verificationCodes.findIndex(
    (known) => known.userId === user.id && known.purpose === purpose && known.address === address,
  );

/** Sends a code, unless the last one to this address has only just left. */
export function sendCode(context: Sender, claim: Claim, locale: string) {
  const { world, user, now } = context;
  const at = find(context, claim);
  const sentAt = world.verificationCodes[at]?.sentAt ?? Number.NEGATIVE_INFINITY;
  // Rounded up to whole seconds: 12.5 seconds after the last code, 47.5 remain and the caller is
  // told 48. Without an earlier code the wait is minus infinity, which lets the sending through.
  const wait = Math.ceil(secondsBetweenCodes - (now() - sentAt) / second);
  if (wait > 0)
    throw refusal("TOO_MANY_REQUESTS", "Too many codes", {
      appErrorCode: "AUTH_DELIVERY_RATE_LIMITED",
      retryAfter: wait,
    });
  if (at >= 0) world.verificationCodes.splice(at, 1);
  const code = String(randomInt(1_000_000)).padStart(6, "0");
  world.verificationCodes.push({ ...claim, userId: user.id, code, sentAt: now(), wrongTries: 0 });
  context.deliver(claim.address, code, locale);
}

/** Uses a code up, or says why it does not count. */
export function checkCode(context: LearnerContext, claim: Claim, typed: string) {
  const { world, now } = context;
  const at = find(context, claim);
  const sent = world.verificationCodes[at];
  // An unknown claim is "expired" too: find gives -1, and nothing lies at that index.
  if (!sent || now() - sent.sentAt > codeLasts) return "expired";
  if (sent.wrongTries >= mostTries) return "exhausted";
  if (sent.code !== typed) {
    sent.wrongTries += 1;
    // The fifth miss already answers "exhausted"; from then on even the right code is turned down
    // until a new one replaces it.
    return sent.wrongTries >= mostTries ? "exhausted" : "wrong";
  }
  world.verificationCodes.splice(at, 1);
  return undefined;
}
