import { z } from "zod";
import { conversationReply, conversationsOf } from "../rules/conversations";
import { protectedProcedure, router } from "../trpc";

/** What was said; asking and answering is the assistant's own router. */
export const chatSessionsRouter = router({
  get: protectedProcedure.input(z.object({ id: z.string().min(1) })).query(({ ctx, input }) => {
    const found = conversationsOf(ctx).find(({ id }) => id === input.id);
    return found ? conversationReply(found) : null;
  }),

  /** The learner's latest conversation about a saved sentence. */
  latest: protectedProcedure
    .input(z.object({ contextType: z.literal("sentence"), contextId: z.string().min(1) }))
    .query(({ ctx, input: { contextId } }) => {
      const [latest] = conversationsOf(ctx)
        .filter(({ sentenceId }) => sentenceId === contextId)
        .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt));
      return latest ? conversationReply(latest) : null;
    }),
});
