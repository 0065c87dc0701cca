/*
 * Finds, creates and presents a learner's conversations with the assistant. Lookups start from the
 * sessions that the learner owns and throw a refusal when nothing matches, so callers get a usable
 * record or none at all. A new conversation is only returned, not stored, and one about a sentence
 * takes its id from the learner's own notes.
 */
import { randomUUID } from "node:crypto";
import type { ZavSessionContext } from "../../src/assistant/records/contexts";
import type { Conversation, StoredMessage } from "../records/conversations";
import { type LearnerContext, refusal } from "../trpc";
import { notesOf, requireNote } from "./notes";

/**
 * The clock is needed only to date a new conversation; the lookups leave it out.
 */
type Learner = Pick<LearnerContext, "world" | "user" | "now">;

export const conversationsOf = ({ world, user }: Omit<Learner, "now">) =>
  world.conversations.sessions.filter(({ ownerId }) => ownerId === user.id);

export function requireConversation(context: Omit<Learner, "now">, id: string): Conversation {
  // Searching only the learner's own sessions gives another learner's conversation the same answer
  // as one that does not exist.
  const conversation = conversationsOf(context).find((candidate) => candidate.id === id);
  if (!conversation) throw refusal("NOT_FOUND", "There is no such conversation");
  return conversation;
}

/** Refuses a place that the learner cannot have seen. */
export function requireMessage(
  context: Omit<Learner, "now">,
  { sessionId, messageId }: { sessionId: string; messageId: string },
): StoredMessage {
  // The conversation is checked first, so a message id alone never reaches into someone else's
  // session.
  const message = requireConversation(context, sessionId).messages.find(({ id }) => id === messageId);
  if (!message) throw refusal("NOT_FOUND", "There is no such message");
  return message;
}

/** A conversation without a question; the caller puts it among the others. */
export const newConversation = (
  context: Learner,
  about: ZavSessionContext,
  id = `chs_${randomUUID()}`,
): Conversation => ({
  id,
  ownerId: context.user.id,
  sentenceId: about.type === "sentence" ? requireNote(notesOf(context).sentences, about.id).id : null,
  title: null,
  titleIsPending: false,
  pinned: false,
  references: [],
  bookmarks: [],
  messages: [],
  updatedAt: new Date(context.now()).toISOString(),
});

/** What a message says, without its pictures and tools. */
export const textOf = (message: StoredMessage | undefined) =>
  (message?.parts ?? [])
    .flatMap(({ type, text }) => (type === "text" && typeof text === "string" ? text : []))
    .join("\n\n");

/**
 * Takes the creation time out of the stored message and passes on everything else, so a new stored
 * field reaches clients unless it is removed here too.
 */
const messageReply = ({ createdAt: _, ...message }: StoredMessage) => message;

/** The conversation as clients read it. */
export const conversationReply = ({ id, title, titleIsPending, sentenceId, messages }: Conversation) => ({
  session: {
    id,
    title,
    contextType: sentenceId ? "sentence" : "general",
    contextId: sentenceId,
    metadata: { ...(titleIsPending && { titleGeneration: "pending" as const }) },
  },
  messages: messages.map(messageReply),
});
