/*
 * Answers questions about words: looking them up, browsing the entries, having a missing one
 * written, and showing what surrounds a learnt word. Lookup and generation share the entries in
 * ctx.world.aiTexts: generateMissing pushes one there, and generatedEntry tells both procedures
 * whether a word has been asked for. Looking up and browsing are public, while the other two need
 * a learner.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { findUncommonWord, wordKey } from "../dictionary/dictionary";
import { charge, requireCredits } from "../rules/ai-work";
import { browsePage, entryTypes } from "../rules/browse-dictionary";
import { generatedEntry, lookUp } from "../rules/dictionary-entries";
import { exampleReply } from "../rules/note-replies";
import { findSavedWord } from "../rules/notes";
import { paged } from "../rules/paging";
import { relatedWords } from "../rules/related-words";
import { protectedProcedure, publicProcedure, router } from "../trpc";

const lookupInput = z.object({ query: z.string().max(200), targetLanguage: z.string() });
const contextsAtOnce = 5;

export const dictionaryRouter = router({
  lookup: publicProcedure
    .input(lookupInput.extend({ includeGenerationStatus: z.boolean().optional() }))
    .query(({ ctx, input: { query, targetLanguage, includeGenerationStatus } }) => {
      const found = lookUp(ctx, query, targetLanguage);
      if (!includeGenerationStatus) return found;
      const asked = generatedEntry(ctx, query, targetLanguage);
      // An exact hit wins, so a requested entry counts as pending only as long as the lookup finds
      // none. A mere lemma does not make the status "ready" here, though generateMissing is
      // content with it.
      const generationStatus = found.exact ? "ready" : asked ? "pending" : "unrecognized";
      return { ...found, generationStatus };
    }),

  /** Writes an entry for a word that is rare but real; others are not found, and cost nothing. */
  generateMissing: protectedProcedure
    .input(lookupInput)
    .mutation(({ ctx, input: { query, targetLanguage } }) => {
      const found = lookUp(ctx, query, targetLanguage);
      if (found.exact || found.lemma) return { status: "ready", lookup: found };
      // A word already asked for ends here, so asking again is not charged a second time.
      if (generatedEntry(ctx, query, targetLanguage)) return { status: "pending" };
      const word = findUncommonWord(query);
      if (!word) return { status: "not_found" };
      // Stands before the charge and the push, so a refusal leaves neither a cost nor an entry
      // behind.
      requireCredits(ctx);
      charge(ctx, { label: "Dictionary entry", prompt: query, reply: JSON.stringify(word.senses) });
      // The entry is stored at once, together with the moment it becomes ready: at 10000 with a
      // delay of 3000 that is 13000.
      const readyAt = ctx.now() + ctx.generationDelay;
      const entry = { id: `gen_${randomUUID()}`, key: wordKey(query), targetLanguage, readyAt, word };
      ctx.world.aiTexts.entries.push(entry);
      // Without a delay the word is looked up afresh, because the result in found was taken before
      // the entry was pushed.
      return ctx.generationDelay > 0
        ? { status: "pending" }
        : { status: "ready", lookup: lookUp(ctx, query, targetLanguage) };
    }),

  browse: publicProcedure
    .input(
      z.object({
        prefix: z.string().max(120).default(""),
        filter: z.enum(entryTypes).optional(),
        source: z.string().optional(),
        after: z.string().optional(),
      }),
    )
    .query(({ input }) => browsePage(input)),

  /** The surroundings of a learnt word: where it was met, its forms, its roots. */
  cardDetails: protectedProcedure
    .input(
      z.object({
        word: z.string().trim().min(1).max(200),
        language: z.string(),
        vocabularyId: z.string().optional(),
        sourceSentence: z.string().optional(),
        page: z.int().min(1).default(1),
      }),
    )
    .query(({ ctx, input: { word, sourceSentence, page } }) => {
      const note = findSavedWord(ctx, word);
      const examples = note?.examples.map((example) => exampleReply(ctx, note, example)) ?? [];
      const { list, total } = paged(examples, { page, limit: contextsAtOnce });
      // The rest pattern gathers what tells where the example was met. The example keeps its own
      // id outside, while the source takes sourceId as its id; without a sourceId there is no
      // source.
      const contexts = list.map(({ id, sentence, translation, pos, ...place }) => ({
        id,
        sentence,
        translation,
        partOfSpeech: pos,
        sources: place.sourceId ? [{ ...place, id: place.sourceId }] : [],
      }));
      // For a word not saved, the sentence sent along stands in as the only context, and only on
      // page 1, so later pages do not repeat it.
      const unsaved = !note && sourceSentence && page === 1;
      // Related words also come with page 1 alone. For 12 examples, page 2 has 10 < 12 and names
      // page 3, and page 3 has 15 and gives null.
      return {
        contexts: unsaved ? [{ id: "source-sentence", sentence: sourceSentence, sources: [] }] : contexts,
        ...(page === 1 ? relatedWords(ctx, word) : { groups: [], roots: [] }),
        nextPage: page * contextsAtOnce < total ? page + 1 : null,
      };
    }),
});
