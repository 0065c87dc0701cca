import { z } from "zod";
import { episodeSourceInput, type LearningSource } from "@/model/learning-sources";
import { learningStatusSchema } from "@/model/learning-status";
import { listOf } from "@/model/list-of";
import { trpcClient } from "../transport/procedure-client";
import {
  generateMobilePhraseContext,
  generateMobileWordContext,
  readMobilePhraseContext,
  readMobileWordContext,
} from "./word-context-requests";

export type WordLookupInput = {
  word: string;
  /** The sentence or passage around the word. */
  sentence: string;
  /** Where the word stands in the sentence; known in subtitles. */
  start?: number;
  end?: number;
  source: LearningSource;
  sourceLanguage: string;
  translationLanguage: string;
};

const contextInput = ({ sentence, source, sourceLanguage, translationLanguage }: WordLookupInput) => ({
  ...episodeSourceInput(source),
  language: sourceLanguage,
  targetLanguage: translationLanguage,
  sentence,
});

const wordContextInput = (input: WordLookupInput) => ({ ...contextInput(input), targetWord: input.word });

/** Only a phrase whose place is known has a meaning of its own. */
function phraseContextInput(input: WordLookupInput) {
  const { word, start, end } = input;
  if (start === undefined || end === undefined || !/\s/.test(word)) return undefined;
  return { ...contextInput(input), phrase: word, phraseStart: start, phraseEnd: end };
}

/** The meaning that the server has stored. Free of charge. */
export function lookupWord(input: WordLookupInput, signal?: AbortSignal) {
  const phrase = phraseContextInput(input);
  return phrase
    ? readMobilePhraseContext(phrase, signal)
    : readMobileWordContext(wordContextInput(input), signal);
}

/**
 * Has the server write the meaning, which costs the learner credits each time. Call it for a learner's request only:
 * a query below the "lookup" key would repeat it after every saved word.
 */
export function generateLookupWord(
  input: WordLookupInput,
  credit?: { requestId: string },
  signal?: AbortSignal,
) {
  const phrase = phraseContextInput(input);
  return phrase
    ? generateMobilePhraseContext({ ...phrase, credit }, signal)
    : generateMobileWordContext({ ...wordContextInput(input), credit }, signal);
}

const highlightSchema = z.looseObject({ word: z.string(), learningStatus: learningStatusSchema });
export type VocabularyHighlight = z.infer<typeof highlightSchema>;
const highlightsSchema = listOf(highlightSchema).catch([]);

/** Every saved word in lower case, as texts mark them. */
export async function loadVocabularyHighlightIndex({
  signal,
}: {
  signal?: AbortSignal;
} = {}): Promise<VocabularyHighlight[]> {
  const rows = highlightsSchema.parse(
    await trpcClient.vocabulary.highlightIndex.query(undefined, { signal }),
  );
  return rows.map((highlight) => ({ ...highlight, word: highlight.word.toLowerCase() }));
}
