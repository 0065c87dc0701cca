/*
 * Manages the assistant's conversations around their messages: history and search, titles, pins,
 * deletion, attached reference materials and bookmarked questions. Conversations are looked up
 * through requireConversation, either by the ownConversation middleware or in the handler where
 * the input calls the id sessionId. What is found is the stored record, and changes are made on it
 * directly. Only updateConversationReferences can add a conversation here, and only when the
 * request brings a context for it.
 */
import { z } from "zod";
import { zavSessionContextSchema } from "../../src/assistant/records/contexts";
import { zavMaterialReferenceSchema, zavReferenceSource } from "../../src/assistant/records/references";
import { cutText } from "../../src/model/cut-text";
import type { Conversation } from "../records/conversations";
import { conversationsOf, newConversation, requireConversation, textOf } from "../rules/conversations";
import { matches } from "../rules/material-filters";
import { findMaterial } from "../rules/material-replies";
import { notesOf } from "../rules/notes";
import { cursorPage } from "../rules/outside-services";
import { paged } from "../rules/paging";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";
import { changedReferences, referencesReply } from "../zav/references";
import { stopReplies } from "../zav/runs";

const id = z.string().min(1).max(200);
const sessionInput = z.object({ sessionId: id });
const title = z.string().trim().min(1).max(80);

/**
 * Puts the conversation into the context before the handler runs. Procedures that build on it add
 * their inputs to the id.
 */
const ownConversation = protectedProcedure
  .input(z.object({ id }))
  .use(({ ctx, input, next }) => next({ ctx: { ...ctx, conversation: requireConversation(ctx, input.id) } }));

/**
 * The fallback is also what the history search looks through, so searching for "zav" finds
 * untitled conversations.
 */
const titleOf = (conversation: Conversation) => conversation.title ?? "Zav";

/** The first words of the first question. Chinese has no spaces, so there the length decides. */
function titleFrom(conversation: Conversation) {
  // Messages of other roles are passed over, so a conversation that opens with a reply is still
  // named after the question.
  const question = conversation.messages.find(({ role }) => role === "user");
  const words = textOf(question).trim().split(/\s+/).slice(0, 8).join(" ");
  // Text without spaces counts as one word, so the cut to eight words does not shorten it. A
  // single Chinese character is enough for the limit of 20 instead of 80. An empty result becomes
  // null, which leaves the conversation untitled.
  return cutText(words, /\p{Script=Han}/u.test(words) ? 20 : 80) || null;
}

function personalMaterial({ world, user }: LearnerContext) {
  const isOwn = ({ ownerId }: { ownerId: string }) => ownerId === user.id;
  // Episodes are offered only once they are ready; documents have no such condition here.
  return [
    ...world.ownMaterial.episodes.filter((item) => isOwn(item) && item.status === "ready"),
    ...world.ownMaterial.documents.filter(isOwn),
  ];
}

const favoriteMaterial = (context: LearnerContext) =>
  (context.world.favorites[context.user.id] ?? []).flatMap(({ kind, id: wanted }) => {
    // Collections cannot be attached as a reference. The empty list makes flatMap drop them, and a
    // favourite whose material is not found is dropped the same way.
    if (kind === "collection") return [];
    return findMaterial[kind](context, wanted) ?? [];
  });

function candidate(item: { id: string } & ({ name: string } | { title: string })) {
  // The kind is told by the field that holds the name: episodes have name, documents have title.
  // An item with both would be taken for an episode.
  const reference = { type: "name" in item ? ("episode" as const) : ("document" as const), id: item.id };
  const name = "name" in item ? item.name : item.title;
  return { ref: zavReferenceSource(reference), material: { ...reference, title: name } };
}

/** What belongs to a conversation besides its questions and replies. */
export const conversationProcedures = {
  history: protectedProcedure
    .input(
      z.object({
        context: z.object({ type: z.literal("sentence"), id }).optional(),
        search: z.string().max(200).optional(),
        limit: z.int().min(1).max(100).default(30),
        cursor: z.string().regex(/^\d+$/).optional(),
      }),
    )
    .query(({ ctx, input: { context, search = "", limit, cursor } }) => {
      // An empty search matches everything, since every text contains the empty string.
      const wanted = search.trim().toLowerCase();
      // Title and all messages are searched without regard to case. Pinned conversations come
      // first, and within each group the latest updatedAt leads. The filters make a new array, so
      // sorting does not disturb the stored order.
      const found = conversationsOf(ctx)
        .filter(({ sentenceId }) => !context || sentenceId === context.id)
        .filter((each) =>
          [titleOf(each), ...each.messages.map(textOf)].some((text) => text.toLowerCase().includes(wanted)),
        )
        .sort((a, b) => Number(b.pinned) - Number(a.pinned) || b.updatedAt.localeCompare(a.updatedAt));
      const { items, nextCursor } = cursorPage(found, cursor, limit);
      return {
        items: items.map((each) => ({
          id: each.id,
          title: titleOf(each),
          pinned: each.pinned,
          hasReferences: each.references.length > 0,
        })),
        nextCursor,
      };
    }),

  pin: ownConversation.input(z.object({ pinned: z.boolean() })).mutation(({ ctx, input }) => {
    ctx.conversation.pinned = input.pinned;
  }),
  rename: ownConversation.input(z.object({ title })).mutation(({ ctx, input }) => {
    // Clearing the flag marks the title as settled; generateTitle fills only a missing title, so
    // it will not replace this one.
    Object.assign(ctx.conversation, { title: input.title, titleIsPending: false });
  }),
  delete: ownConversation.mutation(({ ctx: { world, conversation } }) => {
    const { conversations } = world;
    // Replies under way are stopped before the conversation leaves the list.
    stopReplies(conversations.runs, conversation);
    conversations.sessions = conversations.sessions.filter((each) => each !== conversation);
  }),

  generateTitle: protectedProcedure.input(sessionInput).mutation(({ ctx, input }) => {
    const conversation = requireConversation(ctx, input.sessionId);
    // Keeps a title that is already there. The flag is cleared even when no title could be made,
    // so the conversation does not stay pending.
    conversation.title ??= titleFrom(conversation);
    conversation.titleIsPending = false;
  }),

  /** With a source also the message that a note was saved from, and the text that was saved. */
  sessionInfo: ownConversation.input(z.object({ sourceId: id.optional() })).query(({ ctx, input }) => {
    const { words, sentences } = notesOf(ctx);
    // The source must also belong to this conversation, so a source id from another one gives no
    // notebookSource. Without a sourceId nothing matches, and the answer is the title alone.
    const source = [...words, ...sentences]
      .flatMap(({ sources }) => sources)
      .find((each) => each.id === input.sourceId && each.zavSessionId === input.id);
    return {
      title: titleOf(ctx.conversation),
      ...(source?.chatMessageId && {
        notebookSource: { messageId: source.chatMessageId, text: source.text ?? "" },
      }),
    };
  }),

  /** An app that heard no answer names the conversation again that it wants made: then it is there already. */
  updateConversationReferences: protectedProcedure
    .input(
      sessionInput.extend({
        createContext: zavSessionContextSchema.optional(),
        add: z.array(zavMaterialReferenceSchema).max(20),
        remove: z.array(zavMaterialReferenceSchema).max(20),
      }),
    )
    .mutation(({ ctx, input: { sessionId, createContext, add, remove } }) => {
      const { sessions } = ctx.world.conversations;
      // For a session that exists, createContext is ignored and the request simply changes its
      // references. An unknown session without a context goes to requireConversation.
      const isNew = createContext && !sessions.some((each) => each.id === sessionId);
      // Only new ids are held to this form: chs_ref_a1 passes, while chs_ref_ with nothing after
      // it is refused.
      if (isNew && !/^chs_ref_[\w-]+$/.test(sessionId))
        throw refusal("BAD_REQUEST", "A new conversation needs an id that begins with chs_ref_");
      const conversation = isNew
        ? newConversation(ctx, createContext, sessionId)
        : requireConversation(ctx, sessionId);
      // Comes before the push, so if the references are refused, the new conversation is not
      // added.
      conversation.references = changedReferences(ctx, conversation.references, add, remove);
      if (isNew) sessions.push(conversation);
      return { sessionId, references: referencesReply(ctx, conversation) };
    }),

  getConversationReferences: protectedProcedure.input(sessionInput).query(({ ctx, input }) => ({
    references: referencesReply(ctx, requireConversation(ctx, input.sessionId)),
  })),

  listReferenceMaterials: protectedProcedure
    .input(
      z.object({
        scope: z.enum(["favorites", "personal"]),
        query: z.string().max(300).optional(),
        page: z.int().min(1),
      }),
    )
    .query(({ ctx, input: { scope, query, page } }) => {
      const all = scope === "favorites" ? favoriteMaterial(ctx) : personalMaterial(ctx);
      const found = all.filter((item) => matches(item, { query }));
      // With 41 matches, page 2 has more to follow (40 is below 41) and page 3 has not.
      const { list, total, limit } = paged(found, { page, limit: 20 });
      return { items: list.map(candidate), hasMore: page * limit < total };
    }),

  bookmarks: router({
    list: protectedProcedure
      .input(sessionInput)
      .query(({ ctx, input }) =>
        requireConversation(ctx, input.sessionId).bookmarks.map((messageId) => ({ messageId })),
      ),
    set: protectedProcedure
      .input(sessionInput.extend({ messageId: id, saved: z.boolean() }))
      .mutation(({ ctx, input: { sessionId, messageId, saved } }) => {
        const conversation = requireConversation(ctx, sessionId);
        // Only the learner's questions can be bookmarked, not replies. The check holds for
        // removing a bookmark as well.
        if (!conversation.messages.some((each) => each.id === messageId && each.role === "user"))
          throw refusal("NOT_FOUND", "There is no such question");
        // Taking the id out first prevents duplicates and moves a question saved again to the end:
        // saving a in [a, b] gives [b, a].
        const others = conversation.bookmarks.filter((each) => each !== messageId);
        conversation.bookmarks = saved ? [...others, messageId] : others;
        return { messageId, saved };
      }),
  }),
};
