/*
 * Writes the reply to one run, sends it to the reader and stores it in the conversation at the
 * same time. `writeReply` marks the run as running and enters it in `underWay`, where others can
 * stop it or wait for its end. `write` lets a command or the general answer produce chunks, and
 * each of these goes both to the reader and into a second stream, from which `keep` builds the
 * stored message. The outcome is set on the run only after that stream is closed and read to its
 * end.
 */
import { readUIMessageStream, type UIMessageChunk } from "ai";
import { zavModelRates } from "../../src/assistant/records/models";
import type { Conversation, Run } from "../records/conversations";
import { type AiContext, charge } from "../rules/ai-work";
import { requireConversation, textOf } from "../rules/conversations";
import { answer } from "./answers";
import { commandOf } from "./commands";
import { underWay } from "./runs";
import { ReplyWriter } from "./writer";

/** The text of the question that a run answers. */
export const questionOf = ({ messages }: Conversation, { questionId }: Run) =>
  textOf(messages.find(({ id }) => id === questionId));

/** Keeps the reply as it grows, behind its question and in place of an earlier one. */
async function keep(
  { messages }: Conversation,
  { questionId, replyId }: Run,
  chunks: ReadableStream<UIMessageChunk>,
  createdAt: string,
) {
  // Yields the whole message again as it grows, so the conversation holds a partial reply while
  // the rest is still being written.
  for await (const { parts, metadata } of readUIMessageStream({ stream: chunks })) {
    const place = messages.findIndex(({ id }) => id === questionId) + 1;
    // With the question at 0, the first state goes in at 1 and later ones replace it there. On a
    // retry the first state already replaces the old reply.
    messages.splice(place, messages[place]?.role === "assistant" ? 1 : 0, {
      id: replyId,
      role: "assistant",
      metadata: (metadata as Record<string, unknown> | undefined) ?? null,
      parts: parts.map((part) => ({ ...part })),
      createdAt,
    });
  }
}

async function write(context: AiContext, run: Run, send: (chunk: UIMessageChunk) => void, stop: AbortSignal) {
  const conversation = requireConversation(context, run.sessionId);
  const { readable, writable } = new TransformStream<UIMessageChunk, UIMessageChunk>();
  const keeper = writable.getWriter();
  const kept = keep(conversation, run, readable, new Date(context.now()).toISOString());
  // The write is not awaited: the stream keeps the chunks in order, and the reader need not wait
  // for the storing.
  const both = (chunk: UIMessageChunk) => {
    void keeper.write(chunk);
    send(chunk);
  };
  const reply = new ReplyWriter(both, stop, context.generationDelay / 50);
  const question = questionOf(conversation, run);
  const command = commandOf(question);
  const asked = conversation.messages.findIndex(({ id }) => id === run.questionId);
  // Looks only before the question, so that a retry does not take the reply it is about to replace
  // for the previous one.
  const lastReply = conversation.messages.slice(0, asked).findLast(({ role }) => role === "assistant");
  const finished = async (): Promise<Partial<Run>> => {
    both({ type: "start", messageId: run.replyId });
    const toolContext = { ...context, conversation, replyId: run.replyId };
    await (command
      ? command.write(reply, toolContext)
      : answer({ context: toolContext, question, asked: run.asked, lastReply, reply }));
    const isFree = run.asked.sentenceAnalysisAction !== undefined;
    // Charged after the answer is complete; one that throws on the way never gets here and costs
    // nothing.
    const creditOperationId = isFree
      ? undefined
      : charge(context, {
          label: "Zav conversation",
          prompt: question,
          reply: reply.text,
          requestId: run.clientRequestId,
          rates: zavModelRates(run.model),
          model: run.model,
        });
    both({ type: "finish", messageMetadata: { creditOperationId, expects: reply.expects } });
    return { status: "completed" };
  };
  const outcome = await finished().catch((error: unknown): Partial<Run> => {
    // A stopped reply is no failure and sends no error. A command that lingers leaves the run
    // running until the given time, when `upToDate` cancels it.
    if (stop.aborted)
      return command?.lingers ? { lingersUntil: context.now() + command.lingers } : { status: "cancelled" };
    const errorText = error instanceof Error ? error.message : String(error);
    send({ type: "error", errorText });
    return { status: "failed", error: errorText };
  });
  // Closing comes first: the loop in `keep` ends only when its stream does, and waiting for it
  // before that would never return.
  await keeper.close();
  await kept;
  const calls = conversation.messages
    .find(({ id }) => id === run.replyId)
    ?.parts.filter((part) => part.toolCallId);
  // Has to follow the end of `keep`, which puts a new message in place with each state and would
  // overwrite this. Without a tool call the values go into an object that is dropped.
  Object.assign(calls?.at(-1) ?? {}, reply.storedCall);
  // Time may have ended the run already.
  if (run.status === "running") Object.assign(run, outcome);
}

/** Writes the reply of a run that waits for it; the work goes on when nobody reads any more. */
export async function writeReply(context: AiContext, run: Run, send: (chunk: UIMessageChunk) => void) {
  const stop = new AbortController();
  Object.assign(run, { status: "running", startedAt: context.now() });
  const ended = write(context, run, send, stop.signal).finally(() => underWay.delete(run.id));
  // No await stands between the running status and this entry, since `upToDate` fails a running
  // run without one. The `finally` above runs later than this line, so the entry is not left
  // behind.
  underWay.set(run.id, { stop, ended });
  await ended;
}
