export const referralCodeHeader = "x-brimvex-referral-code";

/** Permanent credits for the inviter and for the invited learner. */
export const referralRewardCredits = 200;

export const isShortReferralCode = (value: unknown): value is string =>
  typeof value === "string" && /^[0-9]{8}$/.test(value);

export function parseReferralCode(value: unknown) {
  const code = typeof value === "number" ? String(value) : value;
  return typeof code === "string" && (isShortReferralCode(code) || /^ref_[0-9a-f]{32}$/.test(code))
    ? code
    : undefined;
}
