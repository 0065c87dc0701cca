/*
 * Carries out a pending run and streams its reply as UI messages. Both status checks come before
 * the stream is opened, so a run that is being written or has ended is refused with a conflict.
 */
import { createUIMessageStream, pipeUIMessageStreamToResponse } from "ai";
import { requireConversation } from "../rules/conversations";
import { refusal } from "../trpc";
import { commandOf } from "../zav/commands";
import { questionOf, writeReply } from "../zav/replies";
import { requireRun } from "../zav/runs";
import { cutLine } from "./plain-trouble";
import type { ZavExchange } from "./zav";

/** Writes the reply of a run to whoever asks first. It is written to its end and kept when they leave. */
export async function zavStream({ response, server, context }: ZavExchange, id: string) {
  const run = requireRun(context, id);
  if (run.status === "running") throw refusal("CONFLICT", "This reply is already being written.");
  if (run.status !== "pending") throw refusal("CONFLICT", "This reply has ended.");
  const conversation = requireConversation(context, run.sessionId);
  // This replaces `response.write`, so it must happen before the piping begins. Twelve writes pass
  // and the thirteenth breaks the connection.
  if (commandOf(questionOf(conversation, run))?.cutsLine) cutLine(response);
  const stream = createUIMessageStream({
    execute: async ({ writer }) => {
      await writeReply(context, run, (chunk) => writer.write(chunk));
      // Reached only once the reply is written; an error in `writeReply` skips it.
      server.changed();
    },
  });
  await pipeUIMessageStreamToResponse({ response, stream });
}
