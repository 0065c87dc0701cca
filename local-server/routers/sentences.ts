/*
 * Lets a learner save sentences as notes, then read, change, list, count and delete them.
 * Procedures on a single sentence build on a shared step that looks the note up among the
 * learner's own and hands it on in the context, so their handlers work on the stored object
 * itself. Lists and statistics start from the same collection and pass it through the same
 * filters, so both read a filter alike.
 */
import { z } from "zod";
import { learningStatusSchema } from "../../src/model/learning-status";
import { requireMessage } from "../rules/conversations";
import { noteChange, noteId, noteSort, sentenceFilters, sentenceSource } from "../rules/note-inputs";
import { filteredNotes, sortedNotes } from "../rules/note-lists";
import { sentenceReply, sourceReply, statusCounts } from "../rules/note-replies";
import { changeNote, notesOf, requireNote, saveSentence } from "../rules/notes";
import { ownLanguage } from "../rules/own-language";
import { paged, pageInput } from "../rules/paging";
import { analyseSentence } from "../rules/sentence-analysis";
import { protectedProcedure, router } from "../trpc";

/**
 * Looks only in the caller's own notes, so an id from another account is treated like an unknown
 * one. Procedures that add a second input keep `id` from this first one, as tRPC merges the two.
 */
const ownSentence = protectedProcedure.input(noteId).use(({ ctx, input, next }) => {
  const { sentences } = notesOf(ctx);
  return next({ ctx: { ...ctx, sentences, note: requireNote(sentences, input.id) } });
});

export const sentencesRouter = router({
  create: protectedProcedure
    .input(
      sentenceSource.extend({
        text: z.string().trim().min(1).max(4000),
        translation: z.string().max(4000).optional(),
        language: z.string().default("en"),
        translationLanguage: z.string().default("zh-Hans"),
        learningStatus: learningStatusSchema.default("new"),
      }),
    )
    .mutation(({ ctx, input }) => {
      // The result is not used; the call matters for what it refuses, and it stands before the
      // save so that a refusal leaves no sentence behind.
      if (input.zavSource) requireMessage(ctx, input.zavSource);
      return sentenceReply(ctx, saveSentence(ctx, input));
    }),

  get: ownSentence.query(({ ctx }) => ({
    ...sentenceReply(ctx, ctx.note),
    explanation: analyseSentence(ctx.note.text, ownLanguage(ctx)).markdown,
  })),

  update: ownSentence.input(noteChange).mutation(({ ctx, input }) => {
    // The whole note stays on the server; the client gets back just the two fields it needs to
    // refresh its row.
    const { id, learningStatus } = changeNote(ctx, ctx.note, input);
    return { id, learningStatus };
  }),

  delete: ownSentence.mutation(
    ({ ctx: { sentences, note } }) => void sentences.splice(sentences.indexOf(note), 1),
  ),

  list: protectedProcedure
    .input(pageInput.extend({ filters: sentenceFilters.optional(), sort: noteSort }))
    .query(({ ctx, input }) => {
      const found = filteredNotes(notesOf(ctx).sentences, input.filters, ctx.now());
      // Sorting comes before paging, otherwise each page would be ordered only within itself. What
      // is left beside `list` is passed on as the page's own data.
      const { list, ...page } = paged(sortedNotes(found, input.sort), input);
      return { ...page, list: list.map((note) => sentenceReply(ctx, note, input.filters?.episodeId)) };
    }),

  sources: ownSentence.input(pageInput).query(({ ctx, input }) => {
    const { list, ...page } = paged(ctx.note.sources, input);
    return { ...page, list: list.map((source) => sourceReply(ctx, source)) };
  }),

  deleteSourceLocation: ownSentence
    .input(z.object({ sourceId: z.string() }))
    .mutation(({ ctx: { note }, input: { sourceId } }) => {
      // An index of -1 would make `splice` remove the last source, so the lookup has to yield an
      // element of this very array before its position is asked for.
      note.sources.splice(note.sources.indexOf(requireNote(note.sources, sourceId)), 1);
    }),

  statistics: protectedProcedure
    .input(z.object({ filters: sentenceFilters.optional() }))
    .query(({ ctx, input }) => ({
      statusCounts: statusCounts(filteredNotes(notesOf(ctx).sentences, input.filters, ctx.now())),
    })),

  /** The saved sentences of an episode, as its subtitles mark them. */
  savedEpisodeIndex: protectedProcedure
    .input(z.object({ episodeId: z.string() }))
    .query(({ ctx, input }) =>
      filteredNotes(notesOf(ctx).sentences, input, ctx.now()).map(({ id, text }) => ({ id, text })),
    ),
});
