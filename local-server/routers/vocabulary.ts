/*
 * Keeps the learner's saved words: it saves them from a stored meaning, a dictionary entry or an
 * assistant's reply, and then lists, changes and removes them. The three ways of saving differ in
 * where the word's fields come from, and all end in saveWord. Procedures for one word start from
 * ownWord, which finds the note among the learner's own words before the handler runs. Lists are
 * filtered first, then sorted, then cut into pages, and turned into replies last.
 */
import { z } from "zod";
import { learningStatusSchema } from "../../src/model/learning-status";
import type { NoteSource, SavedWord } from "../records/notes";
import { requireMessage } from "../rules/conversations";
import { findEntry, lookUp } from "../rules/dictionary-entries";
import { noteChange, noteId, noteSort, wordFilters, wordSource, zavSource } from "../rules/note-inputs";
import { filteredNotes, sortedNotes } from "../rules/note-lists";
import { exampleReply, sourceReply, statusCounts, wordReply } from "../rules/note-replies";
import { changeNote, findSavedWord, notesOf, requireNote, saveWord } from "../rules/notes";
import { ownLanguage } from "../rules/own-language";
import { paged, pageInput } from "../rules/paging";
import { protectedProcedure, refusal, router } from "../trpc";

const saved = ({ id, learningStatus }: SavedWord) => ({ id, learningStatus });

/**
 * Builds new lists and leaves the note as it is until the caller assigns them. Take examples A
 * from source 1 and B from source 2, with source 1 to go: normally A stays with sourceId null,
 * with removeExample A goes, and B is unchanged either way.
 */
const withoutSource = (note: SavedWord, { id }: Pick<NoteSource, "id">, removeExample: boolean) => ({
  sources: note.sources.filter((source) => source.id !== id),
  // The sentence stays as an example of its own, unless it was the example that was to go.
  examples: note.examples
    .filter(({ sourceId }) => !removeExample || sourceId !== id)
    .map((example) => (example.sourceId === id ? { ...example, sourceId: null } : example)),
});

/**
 * Hands on the note together with the list it was found in, because delete takes the note out of
 * that very list by identity. Inputs that a procedure adds are joined to the id that is required
 * here.
 */
const ownWord = protectedProcedure.input(noteId).use(({ ctx, input, next }) => {
  const { words } = notesOf(ctx);
  return next({ ctx: { ...ctx, words, note: requireNote(words, input.id) } });
});

export const vocabularyRouter = router({
  /** Saves a word with the meaning that it has in its sentence. */
  create: protectedProcedure
    .input(wordSource.extend({ contextDictionaryId: z.string(), learningStatus: learningStatusSchema }))
    .mutation(({ ctx, input: { contextDictionaryId, learningStatus, sourceSentence, ...source } }) => {
      const meaning = ctx.world.aiTexts.meanings.find(({ id }) => id === contextDictionaryId);
      if (!meaning) throw refusal("NOT_FOUND", "There is no such meaning");
      // The meaning brings a sentence of its own, which is used only if the request names no
      // sourceSentence.
      const { text: word, sentence, translation, partOfSpeech, dictionaryEntryId } = meaning;
      return saved(
        saveWord(ctx, {
          word,
          translation,
          partOfSpeech,
          dictionaryEntryId,
          learningStatus,
          source,
          sentence: sourceSentence ?? sentence,
          contextId: contextDictionaryId,
        }),
      );
    }),

  saveDictionaryEntry: protectedProcedure
    .input(
      wordSource.extend({
        dictionaryEntryId: z.string(),
        learningStatus: learningStatusSchema.default("new"),
        /** Leaves a word alone that the learner has already. */
        onlyIfMissing: z.boolean().optional(),
      }),
    )
    .mutation(({ ctx, input }) => {
      // Whatever is not named here stays in source, so a new input field that does not describe
      // the source has to be taken out by name as well.
      const { dictionaryEntryId, learningStatus, onlyIfMissing, sourceSentence: sentence, ...source } = input;
      const entry = findEntry(ctx, dictionaryEntryId, ownLanguage(ctx));
      if (!entry) throw refusal("NOT_FOUND", "There is no such dictionary entry");
      // Without onlyIfMissing this is falsy, and saveWord runs even for a word that the learner
      // has. With it, a known word is answered with its present status and the requested one is
      // ignored.
      const known = onlyIfMissing && findSavedWord(ctx, entry.word);
      if (known) return saved(known);
      const { word, translation, pos: partOfSpeech } = entry;
      return saved(
        saveWord(ctx, {
          word,
          translation,
          partOfSpeech,
          dictionaryEntryId,
          learningStatus,
          source,
          sentence,
        }),
      );
    }),

  /** A word from a reply of the assistant, with what the dictionary says about it. */
  collectText: protectedProcedure
    .input(z.object({ text: z.string().trim().min(1).max(120), zavSource }))
    .mutation(({ ctx, input: { text, zavSource: source } }) => {
      // Called for its check alone: if it throws, the dictionary is not asked and nothing is
      // saved.
      requireMessage(ctx, source);
      // An exact entry goes before one found by the base form. The note still keeps the text as it
      // was collected: if "ran" is found only through "run", the word is "ran" with the
      // translation and entry id of "run".
      const { exact, lemma } = lookUp(ctx, text, ownLanguage(ctx));
      const entry = exact ?? lemma?.entry;
      if (!entry) throw refusal("NOT_FOUND", "The dictionary does not know this word");
      const { id: dictionaryEntryId, translation, pos: partOfSpeech } = entry;
      const fields = { dictionaryEntryId, translation, partOfSpeech, learningStatus: "new" as const };
      return { id: saveWord(ctx, { word: text, ...fields, source: { zavSource: source } }).id };
    }),

  get: ownWord.query(({ ctx }) => wordReply(ctx, ctx.note)),

  update: ownWord.input(noteChange).mutation(({ ctx, input }) => saved(changeNote(ctx, ctx.note, input))),

  delete: ownWord.mutation(({ ctx: { words, note } }) => void words.splice(words.indexOf(note), 1)),

  list: protectedProcedure
    .input(pageInput.extend({ filters: wordFilters.optional(), sort: noteSort }))
    .query(({ ctx, input }) => {
      // Filtering has to come before paging, or the pages and their counts would include words
      // that the learner filtered out.
      const found = filteredNotes(notesOf(ctx).words, input.filters, ctx.now());
      const { list, ...page } = paged(sortedNotes(found, input.sort), input);
      return { ...page, list: list.map((note) => wordReply(ctx, note, input.filters?.episodeId)) };
    }),

  highlightIndex: protectedProcedure.query(({ ctx }) =>
    notesOf(ctx).words.map(({ word, learningStatus }) => ({ word, learningStatus })),
  ),

  sources: ownWord.input(pageInput).query(({ ctx, input }) => {
    const { list, ...page } = paged(ctx.note.sources, input);
    return { ...page, list: list.map((source) => sourceReply(ctx, source)) };
  }),

  deleteSourceLocation: ownWord
    .input(z.object({ sourceId: z.string(), removeExample: z.boolean().default(false) }))
    .mutation(({ ctx: { note }, input: { sourceId, removeExample } }) => {
      // Looks only among the sources of this note, so the id of another word's source does not
      // match.
      const source = requireNote(note.sources, sourceId);
      Object.assign(note, withoutSource(note, source, removeExample));
    }),

  relatedExamples: ownWord.input(pageInput).query(({ ctx, input }) => {
    const { list, page, limit, total } = paged(ctx.note.examples, input);
    // With 45 examples and a limit of 20, pages 1 and 2 name a next page (20 and 40 are below 45),
    // and page 3 gives null.
    return {
      examples: list.map((example) => exampleReply(ctx, ctx.note, example)),
      nextPage: page * limit < total ? page + 1 : null,
    };
  }),

  /** Removes the examples of a stored meaning from a word. */
  deleteContext: protectedProcedure
    .input(z.object({ vocabularyId: z.string(), contextDictionaryId: z.string() }))
    .mutation(({ ctx, input: { vocabularyId, contextDictionaryId } }) => {
      const note = requireNote(notesOf(ctx).words, vocabularyId);
      // Only the examples go; the word and its sources stay. An id that no example carries changes
      // nothing.
      note.examples = note.examples.filter(({ contextId }) => contextId !== contextDictionaryId);
    }),

  statistics: protectedProcedure
    .input(z.object({ filters: wordFilters.optional() }))
    .query(({ ctx, input }) => ({
      statusCounts: statusCounts(filteredNotes(notesOf(ctx).words, input.filters, ctx.now())),
    })),
});
