/*
 * Answers what a word, phrase or sentence means in its context, from texts stored in the world
 * that learners share. Queries look only at the store, while the mutations look there first and
 * turn to generation when nothing fits, then store what was written so that the next question
 * finds it. Words and phrases are brought into one question shape and share one path; sentence
 * analyses have a store of their own. Replies carry a credit operation id, which is null when a
 * stored text was enough.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { meaningInContext } from "../dictionary/context-meaning";
import { wordKey } from "../dictionary/dictionary";
import type { StoredMeaning } from "../records/ai-texts";
import { type AiContext, generate } from "../rules/ai-work";
import { findEntry, lookUp } from "../rules/dictionary-entries";
import { episodeFields } from "../rules/note-inputs";
import { analyseSentence } from "../rules/sentence-analysis";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

const context = episodeFields.extend({
  language: z.string(),
  targetLanguage: z.string(),
  sentence: z.string().max(4000),
});
/**
 * The word is trimmed before its length is checked, so one made of spaces is refused; the sentence
 * beside it may be empty.
 */
const wordInput = context.extend({ targetWord: z.string().trim().min(1).max(200) });
const phraseInput = context.extend({
  phrase: z.string().trim().min(1).max(200),
  phraseStart: z.int().min(0),
  phraseEnd: z.int().min(0),
});
const credit = z.object({ requestId: z.string().min(1).max(200) });
const sentenceInput = z.object({
  sentence: z.string().trim().min(1).max(4000),
  targetLanguage: z.string(),
});

/**
 * The three fields that together identify a stored meaning: the same word in another sentence or
 * for another target language is a separate question.
 */
type Question = Pick<StoredMeaning, "text" | "sentence" | "targetLanguage">;

/**
 * The text is compared by its `wordKey`, so spellings that share a key share one meaning, but the
 * sentence must match character for character. No learner is part of the comparison, so a meaning
 * written for one serves the others.
 */
const storedMeaning = ({ world }: LearnerContext, { text, sentence, targetLanguage }: Question) =>
  world.aiTexts.meanings.find(
    (meaning) =>
      wordKey(meaning.text) === wordKey(text) &&
      meaning.sentence === sentence &&
      meaning.targetLanguage === targetLanguage,
  );

function resultOf(
  context: LearnerContext,
  { id, dictionaryEntryId, targetLanguage, ...meaning }: StoredMeaning,
) {
  // The stored record holds only the id of a dictionary entry. The entry itself is looked up for
  // each reply and is null when the meaning has none.
  return {
    contextDictionaryId: id,
    translation: meaning.translation,
    partOfSpeech: meaning.partOfSpeech,
    dictionaryEntry: dictionaryEntryId ? findEntry(context, dictionaryEntryId, targetLanguage) : null,
  };
}

/** Finds the meaning or has it written; one that is there costs nothing. */
async function explain(context: AiContext, question: Question, requestId?: string) {
  // Has to come before `generate`: a hit returns here with a null operation id, and no work is
  // started.
  const known = storedMeaning(context, question);
  if (known) return { result: resultOf(context, known), creditOperationId: null };
  const { text, sentence, targetLanguage } = question;
  // The request id comes from the client's credit consent and is undefined when the client sent
  // none.
  const work = { label: "Context meaning", prompt: `${text}\n${sentence}`, requestId };
  const generated = await generate(context, work, () => meaningInContext(text, sentence, targetLanguage));
  const { creditOperationId } = generated;
  // Without a text nothing is stored, so a later request tries again. The operation id is still
  // returned, for the client to refer to.
  if (!generated.text) return { result: null, creditOperationId };
  const { entryId, ...written } = generated.text;
  // Two learners may have asked at the same time.
  const stored = storedMeaning(context, question) ?? {
    id: `ctx_${randomUUID()}`,
    ...question,
    ...written,
    dictionaryEntryId: entryId,
  };
  // When the second look found the other learner's meaning, that object is already in the list and
  // must not be added twice; only one made here is new to it.
  if (!context.world.aiTexts.meanings.includes(stored)) context.world.aiTexts.meanings.push(stored);
  return { result: resultOf(context, stored), creditOperationId };
}

/** Clients split texts at letters that English lacks: "caf" in a sentence with "café" is that word. */
const wholeWord = (text: string, sentence: string) =>
  sentence
    .match(/[\p{L}'-]+/gu)
    ?.find((word) => word.split(/[^\w'-]+/).includes(text) && !/^[\w'-]+$/.test(word)) ?? text;

/**
 * The stored query and the translation both build their question here. If one of them skipped the
 * widening to the whole word, it would search under another key and miss what the other saved. For
 * example, "ve" in "a naïve idea" becomes "naïve", as that word splits into "na" and "ve" around
 * the "ï".
 */
const wordQuestion = ({ targetWord, sentence, targetLanguage }: z.infer<typeof wordInput>) => ({
  text: wholeWord(targetWord, sentence),
  sentence,
  targetLanguage,
});
/**
 * A phrase is taken as it was sent, without the widening that single words get.
 */
const phraseQuestion = ({ phrase: text, sentence, targetLanguage }: z.infer<typeof phraseInput>) => ({
  text,
  sentence,
  targetLanguage,
});

function wordReply(context: LearnerContext, question: Question, result: ReturnType<typeof resultOf> | null) {
  // The dictionary is asked even without a meaning, so a word nobody has had explained can still
  // show an entry. The meaning's own entry wins, then the exact match, then that of the lemma, and
  // null if there is none.
  const { exact, lemma } = lookUp(context, question.text, question.targetLanguage);
  return {
    results: result ? [result] : [],
    dictionaryEntry: result?.dictionaryEntry ?? exact ?? lemma?.entry ?? null,
  };
}

const storedAnalysis = (
  { world }: LearnerContext,
  { sentence, targetLanguage }: z.infer<typeof sentenceInput>,
) =>
  world.aiTexts.analyses.find(
    (analysis) => analysis.sentence === sentence && analysis.targetLanguage === targetLanguage,
  );

/**
 * Serves a missing analysis too: both texts are then null, which tells the client that none has
 * been written yet. The operation id stays null unless the caller passes one from a generation.
 */
const analysisReply = (
  analysis: ReturnType<typeof storedAnalysis>,
  creditOperationId: string | null = null,
) => ({
  structured: analysis ? { translation: analysis.translation } : null,
  markdown: analysis?.markdown ?? null,
  creditOperationId,
});

/** What AI writes about words and sentences. Queries find only what was written before. */
export const skillsRouter = router({
  wordContext: protectedProcedure.input(wordInput).query(({ ctx, input }) => {
    const question = wordQuestion(input);
    const known = storedMeaning(ctx, question);
    return wordReply(ctx, question, known ? resultOf(ctx, known) : null);
  }),

  translateWord: protectedProcedure
    .input(wordInput.extend({ credit: credit.optional() }))
    .mutation(async ({ ctx, input }) => {
      // One question is used for both the meaning and the dictionary, so the two parts of the
      // reply speak of the same word.
      const question = wordQuestion(input);
      const { result, creditOperationId } = await explain(ctx, question, input.credit?.requestId);
      return { ...wordReply(ctx, question, result), creditOperationId };
    }),

  phraseContext: protectedProcedure.input(phraseInput).query(({ ctx, input }) => {
    const known = storedMeaning(ctx, phraseQuestion(input));
    return { result: known ? resultOf(ctx, known) : null };
  }),

  translatePhrase: protectedProcedure
    .input(phraseInput.extend({ credit: credit.optional() }))
    .mutation(({ ctx, input }) => explain(ctx, phraseQuestion(input), input.credit?.requestId)),

  sentenceAnalysis: protectedProcedure
    .input(sentenceInput)
    .query(({ ctx, input }) => analysisReply(storedAnalysis(ctx, input))),

  generateSentenceAnalysis: protectedProcedure
    .input(sentenceInput.extend({ credit }))
    .mutation(async ({ ctx, input: { sentence, targetLanguage, credit: consent } }) => {
      // Unlike in word translation, consent is a required input here, yet a stored analysis is
      // returned without using it.
      const known = storedAnalysis(ctx, { sentence, targetLanguage });
      if (known) return analysisReply(known);
      const work = { label: "Sentence analysis", prompt: sentence, requestId: consent.requestId };
      const { text, creditOperationId } = await generate(ctx, work, () =>
        analyseSentence(sentence, targetLanguage),
      );
      // Sentence and target language are stored beside the generated fields, since these two are
      // what `storedAnalysis` searches by. The sentence is the trimmed one, so spaces around it
      // make no difference later.
      const analysis = { sentence, targetLanguage, ...text };
      ctx.world.aiTexts.analyses.push(analysis);
      return analysisReply(analysis, creditOperationId);
    }),
});
