import type { PerUser } from "./per-user";

/** A friend who signed up through an invitation; both have had their credits. */
export type Referral = { inviterId: string; friendId: string; registeredAt: string };

export type ReferralRecords = { codes: PerUser<string>; made: Referral[] };

export const seedReferrals = (): ReferralRecords => ({ codes: {}, made: [] });
