/*
 * Finds whose code a new account gives, records the pair in the world's referrals and books the
 * same gift of credits, without an expiry date, to both sides.
 */
import { microcreditsPerCredit } from "../../src/server/credits/credits";
import { referralRewardCredits } from "../../src/server/session/referral-code";
import type { LearnerContext } from "../trpc";
import { creditAccount, grantCredits } from "./credits";

type NewLearner = Pick<LearnerContext, "world" | "now"> & { friendId: string; code: string | null };

/** Rewards both sides of an invitation, once for each new account. */
export function acceptInvitation({ world, now, friendId, code }: NewLearner) {
  const { codes, made } = world.referrals;
  const inviterId = Object.keys(codes).find((userId) => codes[userId] === code);
  // The entry pushed to `made` below is what stops a second call for the same friend here, before
  // a second pair of gifts.
  if (!inviterId || made.some((referral) => referral.friendId === friendId)) return;
  const at = new Date(now());
  made.push({ inviterId, friendId, registeredAt: at.toISOString() });
  for (const [userId, reason] of [
    [inviterId, "Friend invited"],
    [friendId, "Joined by invitation"],
  ] as const)
    grantCredits(creditAccount(world.credits, userId, at), at, {
      source: "gift",
      amount: referralRewardCredits * microcreditsPerCredit,
      expiresAt: null,
      reason,
    });
}
