import { replaceEqualDeep } from "@tanstack/react-query";
import { validateUIMessages } from "ai";
import { z } from "zod";
import { readServerErrorData } from "@/server/transport/server-error";
import type { ZavContext } from "../records/contexts";
import {
  restoreZavMessagePart,
  type StoredZavMessagePart,
  type ZavMessage,
  type ZavMessagePart,
} from "../records/messages";
import type { ZavChatOptions } from "./chat";

const messageSchema = z.object({
  id: z.string(),
  role: z.string(),
  metadata: z.unknown().optional(),
  parts: z.array(z.looseObject({ type: z.string() })),
});
type StoredMessage = z.infer<typeof messageSchema>;

const conversationSchema = z
  .object({
    session: z.object({
      id: z.string(),
      title: z.string().nullish(),
      contextType: z.string().nullish(),
      contextId: z.string().nullish(),
      metadata: z.object({ titleGeneration: z.string().optional().catch(undefined) }).nullish(),
    }),
    messages: z.array(messageSchema),
  })
  .nullish();

export type StoredSession = NonNullable<z.infer<typeof conversationSchema>>["session"];
export type LoadedConversation = { session: StoredSession; messages: ZavMessage[] };

/** The router that reads conversations. Its replies are checked here. */
export type ConversationRouter = {
  get: { query: (input: { id: string }) => Promise<unknown> };
  latest: { query: (input: { contextType: "sentence"; contextId: string }) => Promise<unknown> };
};

// What the chat library can check. Anything else makes it refuse the message, and a newer server may know more.
const knownPart = /^(text|reasoning|file|step-start|source-url|source-document|dynamic-tool|(tool|data)-.+)$/;
const knownState =
  /^(streaming|done|input-(streaming|available)|approval-(requested|responded)|output-(available|error|denied))$/;

const isKnownPart = ({ type, state }: StoredZavMessagePart) =>
  knownPart.test(type) && (typeof state !== "string" || knownState.test(state));

async function checkMessage(message: StoredMessage): Promise<ZavMessage> {
  const { parts } = message;
  const isKnown = parts.map(isKnownPart);
  const standIn = { type: "step-start" };
  const [checked] = await validateUIMessages<ZavMessage>({
    messages: [{ ...message, parts: parts.map((part, index) => (isKnown[index] ? part : standIn)) }],
  });
  if (!checked) throw new Error("The message is missing.");
  return {
    ...checked,
    parts: checked.parts.map((part, index) => (isKnown[index] ? part : (parts[index] as ZavMessagePart))),
  };
}

/** Brings a stored message into the form that the chat library takes. An unchanged one stays the object that it was. */
export async function readZavMessage(stored: unknown, known?: ZavMessage): Promise<ZavMessage> {
  const { metadata, parts, ...message } = messageSchema.parse(stored);
  const restored = { ...message, ...(metadata ? { metadata } : {}), parts: parts.map(restoreZavMessagePart) };
  return known && replaceEqualDeep(known, restored) === known ? known : checkMessage(restored);
}

/** Read like a refusal of the server's. */
export const goneError = () =>
  Object.assign(new Error("Conversation is no longer available."), { data: { code: "NOT_FOUND" } });

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

// Half an answer, in the words of browsers and of phones.
const cutAnswer = /Unexpected end of (JSON )?input/;

/** A reply that was cut off on its way is asked for again. */
async function readSession(read: () => Promise<unknown>, attempt = 1): Promise<unknown> {
  try {
    return await read();
  } catch (error) {
    const wasCut =
      error instanceof Error && !readServerErrorData(error).code && cutAnswer.test(error.message);
    if (!wasCut || attempt === 3) throw error;
    await wait(500 * attempt);
    return readSession(read, attempt + 1);
  }
}

/**
 * Reads a conversation as the server keeps it. Without an id a new one begins, which is nothing to read, except that a
 * sentence in a panel goes on with its latest. `known` are the messages on screen.
 */
export async function loadZavSession(
  sessions: ConversationRouter,
  id: string | undefined,
  context: ZavContext,
  mode: ZavChatOptions["mode"] = "panel",
  newDraft = false,
  known: readonly ZavMessage[] = [],
): Promise<LoadedConversation | null> {
  const isSentencePanel = mode === "panel" && context.type === "sentence";
  if (!id && (newDraft || !isSentencePanel)) return null;
  const reply = await readSession(() =>
    id
      ? sessions.get.query({ id })
      : sessions.latest.query({ contextType: "sentence", contextId: context.id ?? "" }),
  );
  const found = conversationSchema.parse(reply);
  if (!found && id) throw goneError();
  if (!found) return null;
  const { session, messages } = found;
  if (isSentencePanel && (session.contextType !== context.type || session.contextId !== context.id))
    throw new Error("Conversation does not belong to this content.");
  const before = new Map(known.map((message) => [message.id, message]));
  const shown = messages.filter(({ role, parts }) => role !== "system" && parts.length > 0);
  return {
    session,
    messages: await Promise.all(shown.map((message) => readZavMessage(message, before.get(message.id)))),
  };
}
