import { hashKey, type QueryClient, queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { z } from "zod";
import type { LearningLanguage } from "@/model/learning-languages";
import type { DictionaryAccent } from "@/model/pronunciation";
import { invalidateLearningCollections } from "@/notebook/saving";
import { paidOnce } from "@/server/cache/paid-once";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { NoMeaningFound } from "@/server/data/word-context-requests";
import {
  generateLookupWord,
  loadVocabularyHighlightIndex,
  lookupWord,
  type WordLookupInput,
} from "@/server/data/word-lookup";
import { creatingOnce } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { completeDictionaryLookup, hasEntry } from "./dictionary-completion";
import { dictionaryLookupResultSchema, generationReplySchema } from "./dictionary-entry";
import { type DictionaryEntryType, dictionaryIndexSchema } from "./dictionary-index";
import { isAiDictionaryQuery } from "./dictionary-text";

const lookupKey = ({ word, sentence, source, start, end, ...input }: WordLookupInput) => [
  word,
  sentence,
  source,
  start,
  end,
  input.sourceLanguage,
  input.translationLanguage,
];

export const savedWordsOptions = () =>
  queryOptions({
    queryKey: mobileQueryKeys.vocabularyIndex,
    queryFn: loadVocabularyHighlightIndex,
    // Other devices save words, too. One tap follows another, so not each of them asks.
    staleTime: 60_000,
    refetchOnMount: true,
  });

export const readLookupOptions = (input: WordLookupInput) =>
  queryOptions({
    queryKey: mobileQueryKeys.lookup(...lookupKey(input)),
    queryFn: ({ signal }) => lookupWord(input, signal),
    staleTime: 300_000,
  });

/** A meaning has been paid for also when its answer gets lost, and can then be read for nothing. */
const generateOnce = creatingOnce(
  ({ input, signal }: { input: WordLookupInput; signal: AbortSignal }) =>
    // A phone that changes its network may send the request again by itself. The server charges each id once.
    generateLookupWord(input, { requestId: randomUUID() }, signal),
  async ({ input, signal }) => {
    const written = await lookupWord(input, signal);
    return written.id === null ? undefined : written;
  },
  ({ input }) => hashKey(lookupKey(input)),
);

/** Running generations. They outlive their card, because the learner pays for them: only closing it gives them up. */
const generations = new Map<string, AbortController>();

/**
 * The meaning that the server writes for credits. It is asked for once and by the learner's retry. Its key stands
 * outside of "lookup", which every saved word invalidates, and a static query is not repeated on a new connection.
 */
export function generatedContextOptions(input: WordLookupInput) {
  const queryKey = mobileQueryKeys.generatedContext(...lookupKey(input));
  return queryOptions({
    queryKey,
    queryFn: async () => {
      const generation = new AbortController();
      const id = hashKey(queryKey);
      generations.set(id, generation);
      try {
        return await generateOnce({ input, signal: generation.signal });
      } finally {
        if (generations.get(id) === generation) generations.delete(id);
      }
    },
    ...paidOnce,
    // Any other failure cost nothing, and may have passed when the word is tapped again.
    retryOnMount: ({ state }) => !(state.error instanceof NoMeaningFound),
  });
}

export async function cancelGeneration(cache: QueryClient, input: WordLookupInput) {
  const { queryKey } = generatedContextOptions(input);
  const running = generations.get(hashKey(queryKey));
  // The cache first: it must not take the broken request for a failure.
  const cancelled = cache.cancelQueries({ queryKey, exact: true });
  running?.abort();
  await cancelled;
}

type DictionaryRequest = { query: string; targetLanguage: string };

const lookUpEntry = async (
  request: DictionaryRequest & { includeGenerationStatus?: true },
  signal?: AbortSignal,
) => dictionaryLookupResultSchema.parse(await trpcClient.dictionary.lookup.query(request, { signal }));

/** An entry is being written also when the answer gets lost. */
const generateEntry = creatingOnce(
  async ({ request, signal }: { request: DictionaryRequest; signal?: AbortSignal }) =>
    generationReplySchema.parse(await trpcClient.dictionary.generateMissing.mutate(request, { signal })),
  async ({ request, signal }) => {
    const lookup = await lookUpEntry({ ...request, includeGenerationStatus: true }, signal);
    if (hasEntry(lookup)) return { status: "ready", lookup };
    // "ready" may be told a moment before the entry shows.
    return ["pending", "ready"].includes(lookup.generationStatus ?? "") ? { status: "pending" } : undefined;
  },
  ({ request }) => hashKey([request]),
);

/** The dictionary's answer for a word or short phrase. For a signed-in learner a missing entry is generated. */
export async function lookupActiveDictionary(
  request: DictionaryRequest,
  signedIn: boolean,
  signal?: AbortSignal,
) {
  const found = await lookUpEntry(request, signal);
  if (!signedIn || !isAiDictionaryQuery(request.query)) return found;
  const generate = () => generateEntry({ request, signal });
  const lookUpAgain = () => lookUpEntry({ ...request, includeGenerationStatus: true }, signal);
  return completeDictionaryLookup(found, generate, lookUpAgain, signal);
}

export const activeDictionaryOptions = (
  { word: query, translationLanguage: targetLanguage }: WordLookupInput,
  userId: string | null,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.activeDictionary(query, targetLanguage, userId),
    queryFn: ({ signal }) => lookupActiveDictionary({ query, targetLanguage }, userId !== null, signal),
    staleTime: 60_000,
    retry: false,
    refetchOnReconnect: false,
  });

/** What the dictionary has of a word; nothing is generated. The cards and the notebook share it. */
export const dictionaryEntryOptions = (query: string, targetLanguage: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.dictionaryEntry(query, targetLanguage),
    queryFn: ({ signal }) => lookUpEntry({ query, targetLanguage }, signal),
  });

export type IndexChoice = {
  /** How the entries begin. */
  prefix: string;
  filter?: DictionaryEntryType;
  /** The key of a dictionary. */
  source?: string;
  /** The cursor of the page before. */
  after?: string;
};

/** One page of the words and phrases that the dictionary has. */
export const dictionaryIndexOptions = (choice: IndexChoice) =>
  queryOptions({
    queryKey: mobileQueryKeys.dictionaryIndex(choice.prefix, choice.filter, choice.source, choice.after),
    queryFn: async ({ signal }) =>
      dictionaryIndexSchema.parse(await trpcClient.dictionary.browse.query(choice, { signal })),
  });

/** A look-up by the learner. It may have an entry written for credits, so only the learner repeats it. */
export const dictionarySearchOptions = (query: string, targetLanguage: string, userId: string | null) =>
  queryOptions({
    queryKey: mobileQueryKeys.dictionarySearch(query, targetLanguage, userId),
    queryFn: ({ signal }) => lookupActiveDictionary({ query, targetLanguage }, userId !== null, signal),
    ...paidOnce,
  });

/** Saves a word of the dictionary itself. A word that the learner has already stays as it is. */
export function useSaveDictionaryEntry() {
  const cache = useQueryClient();
  return useSingleMutation({
    mutationFn: (dictionaryEntryId: string): Promise<unknown> =>
      trpcClient.vocabulary.saveDictionaryEntry.mutate({ dictionaryEntryId, onlyIfMissing: true }),
    onSuccess: () => void invalidateLearningCollections(cache),
  });
}

const audioReplySchema = z.object({ audioUrl: z.string().trim().min(1) });

export type AudioRequest = { word: string; dictionaryEntryId?: string; accent?: DictionaryAccent };

export async function findDictionaryAudio({ accent, ...request }: AudioRequest) {
  const reply = await trpcClient.dictionaryAudio.resolve.mutate(accent ? { ...request, accent } : request);
  const found = audioReplySchema.safeParse(reply).data;
  if (!found) throw new Error("发音加载失败，请重试。");
  return found.audioUrl;
}

const sentenceAnalysisRecord = z.object({
  structured: z.object({ translation: z.string() }).nullable(),
  markdown: z.string().nullable(),
  /** The credit operation that paid for it. */
  creditOperationId: z.string().nullish(),
});
export type SentenceAnalysisRecord = z.infer<typeof sentenceAnalysisRecord>;

export type AnalysedSentence = { sentence: string; targetLanguage: LearningLanguage };

/** What the server has stored; free of charge. Both parts are null for a sentence that nobody has asked about. */
export async function readMobileSentenceAnalysis(input: AnalysedSentence, signal?: AbortSignal) {
  return sentenceAnalysisRecord.parse(await trpcClient.skills.sentenceAnalysis.query(input, { signal }));
}

export const isComplete = ({ structured, markdown }: SentenceAnalysisRecord) =>
  structured !== null && Boolean(markdown);

/** Has the server write the analysis. It charges each request id once. */
export async function generateMobileSentenceAnalysis(
  input: AnalysedSentence & { credit: { requestId: string } },
  signal?: AbortSignal,
) {
  return sentenceAnalysisRecord.parse(
    await trpcClient.skills.generateSentenceAnalysis.mutate(input, { signal }),
  );
}

export const storedAnalysisOptions = (input: AnalysedSentence, userId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.sentenceAnalysis(userId, input.sentence, input.targetLanguage),
    queryFn: ({ signal }) => readMobileSentenceAnalysis(input, signal),
    retry: false,
  });

export const useStoredSentenceAnalysis = (
  sentence: string,
  targetLanguage: LearningLanguage,
  userId: string | undefined,
  enabled = true,
) =>
  useQuery({
    ...storedAnalysisOptions({ sentence, targetLanguage }, userId),
    enabled: enabled && sentence.trim() !== "",
  });
