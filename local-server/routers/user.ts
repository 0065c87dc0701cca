/*
 * Serves the signed-in account: its profile, a first password, and the sign-in and deletion
 * procedures, which are spread in so that clients call them on the same router. Profile changes
 * are written straight onto the user record in the context.
 */
import { isAPIError } from "better-auth/api";
import { z } from "zod";
import { protectedProcedure, refusal, router } from "../trpc";
import { deletionProcedures } from "./user-deletion";
import { signInProcedures } from "./user-sign-in";

export const userRouter = router({
  me: protectedProcedure.query(({ ctx: { user } }) => ({
    id: user.id,
    isAnonymous: user.isAnonymous,
    email: user.email,
    phoneNumber: user.phoneNumber ?? null,
    image: user.image ?? null,
    name: user.name,
  })),

  updateProfile: protectedProcedure
    .input(
      z.object({
        name: z.string().trim().min(1).max(80),
        image: z.string().nullish(),
        /** Of a picture that was just uploaded. */
        imageObjectKey: z.string().optional(),
      }),
    )
    .mutation(({ ctx: { user, origin, now }, input: { name, image, imageObjectKey } }) => {
      user.name = name;
      // An uploaded picture wins over an image sent with it. A null image clears the picture;
      // leaving out both fields keeps it.
      if (imageObjectKey) user.image = `${origin}/public/${imageObjectKey}`;
      else if (image !== undefined) user.image = image;
      user.updatedAt = new Date(now());
    }),

  /** A first password, for accounts that were made with a code. */
  setPassword: protectedProcedure
    .input(z.object({ newPassword: z.string().min(8).max(128) }))
    .mutation(async ({ ctx, input }) => {
      try {
        await ctx.auth.api.setPassword({ body: input, headers: ctx.headers });
      } catch (error) {
        // Errors of the sign-in library become refusals with its message and code; others are
        // passed on as they came.
        if (isAPIError(error))
          throw refusal("BAD_REQUEST", error.message, { appErrorCode: error.body?.code });
        throw error;
      }
    }),

  ...signInProcedures,
  ...deletionProcedures,
});
