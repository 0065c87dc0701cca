/*
 * Saves words and sentences to the notebook from lookups and from text on screen. Each hook hands
 * its save function to useNoteMutation, which holds back repeated presses, reports the answer at
 * once and then refreshes the learner's collections. The save functions choose a procedure by what
 * is known about the word: a phrase occurrence, a stored meaning or a dictionary entry. Saves that
 * lack what they need throw, so the caller learns of it through the mutation's error.
 */
import { type QueryClient, useMutation, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import {
  ebookSourceInput,
  episodeSourceInput,
  type LearningSource,
  pdfSourceInput,
  sentenceDocumentSourceInput,
  wordSourceInput,
} from "@/model/learning-sources";
import { type LearningStatus, learningStatusSchema } from "@/model/learning-status";
import { firstWordCandidate } from "@/model/stored-text";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { invalidateStudyData } from "@/server/cache/invalidation";
import { lookupWord } from "@/server/data/word-lookup";
import { trpcClient } from "@/server/transport/procedure-client";
import { useInFlight } from "@/ui/use-in-flight";

/** After any change of the notebook: wherever a learner's words and sentences show. */
export async function invalidateLearningCollections(queryClient: QueryClient) {
  // Both run side by side, and the returned promise rejects if either of them does.
  await Promise.all([
    invalidateStudyData(queryClient),
    invalidateFamilies(queryClient, ["subtitle-highlights", "review", "playback-notes", "playback"]),
  ]);
}

/** Called for every save. The mutation itself settles later, once the lists on screen are new. */
export type SaveEvents<Input, Answer = unknown> = {
  /**
   * Runs before the refresh of the collections starts, so it must not count on fresh lists.
   */
  onAnswer?: (answer: Answer, input: Input) => void;
  onError?: (error: Error, input: Input) => void;
  /** Tells saves apart that may run side by side. */
  nameOf?: (input: Input) => string;
};

/** A save blocks only itself, and only until it is answered. */
export function useNoteMutation<Input, Answer>(
  mutationFn: (input: Input) => Promise<Answer>,
  { onAnswer, onError, nameOf = () => "" }: SaveEvents<Input, Answer> = {},
) {
  const queryClient = useQueryClient();
  const running = useInFlight();
  // biome-ignore lint/plugin: lines and words are kept as quickly as they are pressed
  const mutation = useMutation({
    mutationFn,
    // The name is released first, so a caller's handler can already start the same save again.
    onError(error, input) {
      running.end(nameOf(input));
      onError?.(error, input);
    },
    onSuccess(answer, input) {
      // As with an error, the name is released before anything else. The refresh that follows no
      // longer blocks another press.
      running.end(nameOf(input));
      onAnswer?.(answer, input);
      // Returning the promise keeps the mutation pending until the refresh is through.
      return invalidateLearningCollections(queryClient);
    },
  });
  // A press whose name is still in flight is dropped without an error. With the default nameOf
  // every input has the same name, so one save at a time gets through; with a name per line,
  // different lines can be saved together.
  const mutate: typeof mutation.mutate = (...press) => {
    if (running.begin(nameOf(press[0] as Input))) mutation.mutate(...press);
  };
  // Placed after the spread so that the guarded mutate replaces the mutation's own. Called without
  // a name, isSaving asks about the name that the default nameOf gives.
  return { ...mutation, mutate, isSaving: (name = "") => running.has(name) };
}

/**
 * Fields beyond these two are kept. Null and undefined pass as well, because saveLookupWord
 * returns undefined when it finds nothing to save by; the caller turns both into an error.
 */
const savedWordSchema = z
  .looseObject({ id: z.string(), learningStatus: learningStatusSchema.optional() })
  .nullish();

export type LookupWordToSave = {
  learningStatus: LearningStatus;
  source: LearningSource;
  /** A phrase that was found in an episode. */
  occurrenceId?: string | null;
  /** The stored meaning in this context. */
  contextDictionaryId?: string | null;
  dictionaryEntryId?: string | null;
  sourceSentence?: string;
};

/**
 * The order of the checks is the precedence: an episode's phrase, then the stored meaning, then
 * the dictionary entry. A word with both an occurrence and a stored meaning goes to episodePhrases
 * if the source has an episode, and otherwise to vocabulary.create. With none of them, no request
 * is made.
 */
function saveLookupWord(word: LookupWordToSave): Promise<unknown> | undefined {
  const { learningStatus, source, occurrenceId, contextDictionaryId, dictionaryEntryId, sourceSentence } =
    word;
  const { episodeId } = source;
  if (occurrenceId && episodeId)
    return trpcClient.episodePhrases.setCandidateMastery.mutate({ episodeId, occurrenceId, learningStatus });
  if (contextDictionaryId)
    return trpcClient.vocabulary.create.mutate({
      contextDictionaryId,
      learningStatus,
      ...wordSourceInput(source),
      // A document's sentence is found again by its position.
      sourceSentence: episodeId ? sourceSentence : undefined,
    });
  if (dictionaryEntryId)
    return trpcClient.vocabulary.saveDictionaryEntry.mutate({
      dictionaryEntryId,
      learningStatus,
      ...wordSourceInput(source),
      sourceSentence,
    });
}

type SavedLookupWord = NonNullable<z.infer<typeof savedWordSchema>>;

export function useSaveLookupWord(events?: SaveEvents<LookupWordToSave, SavedLookupWord>) {
  const queryClient = useQueryClient();
  // A word may need two requests. When mastered was asked for and the first answer doesn't confirm
  // it, an update follows; if that fails the whole save rejects, though the word exists.
  return useNoteMutation(async (word: LookupWordToSave): Promise<SavedLookupWord> => {
    const saved = savedWordSchema.parse(await saveLookupWord(word));
    if (!saved) throw new Error("请先选择词典条目或生成语境释义。");
    // An answer without a status doesn't count as confirmation, so a mastered word is then updated
    // too.
    if (word.learningStatus !== "mastered" || saved.learningStatus === "mastered") return saved;
    try {
      const mastered = { id: saved.id, learningStatus: word.learningStatus };
      // Later spreads win. A first answer with the status new becomes mastered through the
      // request's own values, and fields in the update's reply override both. A null reply spreads
      // to nothing and leaves the result as it is.
      return {
        ...saved,
        ...mastered,
        ...savedWordSchema.parse(await trpcClient.vocabulary.update.mutate(mastered)),
      };
    } catch (error) {
      // The word itself is in the notebook by now, and screens must show it.
      await invalidateLearningCollections(queryClient);
      // Thrown again so that the mutation still fails. Its error handler doesn't refresh the
      // collections, which is why that is done just before.
      throw error;
    }
  }, events);
}

type ContextText = {
  text: string;
  source?: LearningSource;
  sourceLanguage?: string;
  translationLanguage?: string;
};

/** Saves the first word of a text with the meaning that is already known; none is generated here. */
async function saveContextWord({
  text,
  source = {},
  sourceLanguage = "en",
  translationLanguage = "zh-Hans",
}: ContextText): Promise<unknown> {
  const word = firstWordCandidate(text);
  if (!word) throw new Error("No vocabulary candidate found.");
  // The whole text goes along as the sentence, so that the lookup can go by context.
  const context = await lookupWord({ word, sentence: text, source, sourceLanguage, translationLanguage });
  const { id: contextDictionaryId, dictionaryEntryId } = context;
  const note = { learningStatus: "new" as const, ...wordSourceInput(source) };
  // A stored meaning for this context takes precedence over a general dictionary entry.
  if (contextDictionaryId) return trpcClient.vocabulary.create.mutate({ ...note, contextDictionaryId });
  if (!dictionaryEntryId) throw new Error("暂无可收藏的释义，请点选单词后生成语境释义。");
  // The text is kept as the word's sentence only if it comes from a document or an episode. With
  // an empty source the word is saved without one.
  const hasSource = Boolean(source.documentId || source.episodeId);
  return trpcClient.vocabulary.saveDictionaryEntry.mutate({
    ...note,
    dictionaryEntryId,
    sourceSentence: hasSource ? text : undefined,
  });
}

export const useSaveContextVocabularyMutation = (events?: SaveEvents<ContextText>) =>
  useNoteMutation(saveContextWord, events);

type ContextSentence = ContextText & { translation?: string | null };

async function saveContextSentence({
  text,
  translation,
  source = {},
  sourceLanguage = "en",
  translationLanguage = "zh-Hans",
}: ContextSentence): Promise<unknown> {
  const documentSource = sentenceDocumentSourceInput(source);
  // A text from a document needs at least one exact place: a position in the document, an ebook
  // locator or a PDF locator. A text without a document id isn't held to this.
  if (source.documentId && !documentSource && !source.ebookLocator && !source.pdfLocator)
    throw new Error("请先从当前章节选择一个句子。");
  return trpcClient.sentences.create.mutate({
    ...episodeSourceInput(source),
    documentSource,
    ebookSource: ebookSourceInput(source),
    pdfSource: pdfSourceInput(source),
    language: sourceLanguage,
    learningStatus: "new",
    text,
    translation: translation ?? undefined,
    translationLanguage,
  });
}

export const useSaveContextSentenceMutation = (events?: SaveEvents<ContextSentence>) =>
  useNoteMutation(saveContextSentence, events);
