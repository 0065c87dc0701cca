/*
 * Answers a word and an accent, "us" unless told otherwise, with the address of its pronunciation.
 */
import { z } from "zod";
import { isSpeakable } from "../http/pronunciation";
import { pronunciationUrl } from "../rules/dictionary-entries";
import { protectedProcedure, refusal, router } from "../trpc";

export const dictionaryAudioRouter = router({
  resolve: protectedProcedure
    .input(
      z.object({
        word: z.string().trim().min(1),
        dictionaryEntryId: z.string().optional(),
        accent: z.enum(["uk", "us"]).default("us"),
      }),
    )
    .mutation(({ ctx, input: { word, accent } }) => {
      // Checked before an address is built, so text that cannot be spoken gets NOT_FOUND here
      // instead of a link.
      if (!isSpeakable(word)) throw refusal("NOT_FOUND", "There is no pronunciation for this text");
      return { audioUrl: pronunciationUrl(ctx, word, accent) };
    }),
});
