/*
 * Joins everything the assistant offers into one router: the conversation procedures, models,
 * runs, voice sessions and attachments. Most handlers only check the input and hand the context to
 * the function that does the work. Runs leave getRun and sessionRun through runReply, so both
 * answer in the same shape.
 */
import { z } from "zod";
import { requireConversation } from "../rules/conversations";
import { protectedProcedure, router } from "../trpc";
import { deleteAttachment } from "../zav/attachments";
import { offeredModels } from "../zav/models";
import { cancelRun, latestRun, requireRun, runReply, startRun, startRunInput } from "../zav/runs";
import { closeVoiceSession, createVoiceSession, voiceCapabilities, voiceSessionInput } from "../zav/voice";
import { conversationProcedures } from "./zav-conversations";

const idInput = z.object({ id: z.string().min(1) });

export const zavRouter = router({
  ...conversationProcedures,

  getModels: protectedProcedure.query(() => offeredModels),
  startRun: protectedProcedure.input(startRunInput).mutation(({ ctx, input }) => startRun(ctx, input)),
  getRun: protectedProcedure.input(idInput).query(({ ctx, input }) => runReply(requireRun(ctx, input.id))),
  /** The latest run of a conversation. */
  sessionRun: protectedProcedure.input(idInput).query(({ ctx, input }) => {
    // The conversation is required first, so an unknown id is refused there and not answered like
    // a conversation without a run, for which the reply is null.
    const run = latestRun(ctx, requireConversation(ctx, input.id).id);
    return run ? runReply(run) : null;
  }),
  cancelRun: protectedProcedure.input(idInput).mutation(({ ctx, input }) => cancelRun(ctx, input.id)),

  voiceCapabilities: protectedProcedure.query(() => voiceCapabilities),
  createVoiceSession: protectedProcedure
    .input(voiceSessionInput)
    .mutation(({ ctx, input }) => createVoiceSession(ctx, input)),
  closeVoiceSession: protectedProcedure
    .input(idInput)
    .mutation(({ ctx, input }) => closeVoiceSession(ctx, input.id)),

  deleteAttachment: protectedProcedure
    .input(idInput)
    .mutation(({ ctx, input }) => deleteAttachment(ctx, input.id)),
});
