/*
 * Lists the friends whom a learner has invited with the credits they brought, and gives out the
 * learner's invitation code. Codes are kept by user id and made on the first createLink.
 */
import { randomInt } from "node:crypto";
import { referralRewardCredits } from "../../src/server/session/referral-code";
import { paged, pageInput } from "../rules/paging";
import { protectedProcedure, router } from "../trpc";

export const referralsRouter = router({
  list: protectedProcedure.input(pageInput).query(({ ctx: { world, user }, input }) => {
    // The filter returns a new array, so reversing it puts the last added first without touching
    // the stored order.
    const own = world.referrals.made.filter(({ inviterId }) => inviterId === user.id).reverse();
    const { list, ...rest } = paged(own, input);
    // The credits count all invited friends and not just those on the page.
    return {
      ...rest,
      enabled: !user.isAnonymous,
      code: world.referrals.codes[user.id],
      earnedCredits: own.length * referralRewardCredits,
      list: list.map(({ friendId, registeredAt }) => {
        // A friend without an account any more stays in the list, marked as deleted and without a
        // nickname.
        const friend = world.signIn.user.find(({ id }) => id === friendId);
        return {
          rowKey: friendId,
          nickname: friend?.name || undefined,
          deleted: friend === undefined,
          registeredAt,
          rewardCredits: referralRewardCredits,
        };
      }),
    };
  }),

  createLink: protectedProcedure.mutation(({ ctx: { world, user } }) => {
    const { codes } = world.referrals;
    // An existing code is kept, so asking again gives the same one. The upper bound is exclusive,
    // which makes every new code eight digits long.
    codes[user.id] ??= String(randomInt(10_000_000, 100_000_000));
    return { code: codes[user.id] ?? "" };
  }),
});
