import { z } from "zod";

const instant = z.iso.datetime({ offset: true });

/** Null is an answer too: the learner has no membership. */
export const membershipSchema = z
  .object({
    plan: z.string(),
    startsAt: instant,
    endsAt: instant.nullish(),
    /** With the periods that follow the current one. */
    accessEndsAt: instant.nullish(),
  })
  .nullable();
export type Membership = z.infer<typeof membershipSchema>;

export const isInForce = (membership: Membership, now: number): membership is NonNullable<Membership> =>
  membership !== null &&
  Date.parse(membership.startsAt) <= now &&
  (!membership.endsAt || Date.parse(membership.endsAt) > now);
