import { hashKey, type QueryClient, queryOptions } from "@tanstack/react-query";
import {
  generateLookupWord,
  loadVocabularyHighlightIndex,
  lookupWord,
  type WordLookupInput,
} from "@/server/data/word-lookup";
import { lookupActiveDictionary } from "./dictionary-lookup";

// Screens refresh by hand elsewhere; a look-up that opens again shows what is out of date only until it is read anew.
const refetchOnMount = true;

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
    queryKey: ["mobile", "vocabulary-index"],
    queryFn: loadVocabularyHighlightIndex,
    staleTime: 60_000,
    refetchOnMount,
  });

export const readLookupOptions = (input: WordLookupInput) =>
  queryOptions({
    queryKey: ["mobile", "lookup", ...lookupKey(input)],
    queryFn: ({ signal }) => lookupWord(input, signal),
    staleTime: 300_000,
    retry: 1,
    refetchOnMount,
  });

/** Running generations. They outlive their card, because the learner pays for them: only closing it gives them up. */
const generations = new Map<string, AbortController>();

/**
 * The meaning that the server writes for credits. It is asked for once and by the learner's retry. Its key stands
 * outside of "lookup", which every saved word invalidates, and a static query is not repeated on a new connection.
 */
export function generatedContextOptions(input: WordLookupInput) {
  const queryKey = ["mobile", "generated-context", ...lookupKey(input)];
  return queryOptions({
    queryKey,
    queryFn: async () => {
      const generation = new AbortController();
      const id = hashKey(queryKey);
      generations.set(id, generation);
      try {
        return await generateLookupWord(input, undefined, generation.signal);
      } finally {
        if (generations.get(id) === generation) generations.delete(id);
      }
    },
    staleTime: "static",
    retry: false,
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

export const activeDictionaryOptions = (
  { word: query, translationLanguage: targetLanguage }: WordLookupInput,
  userId: string | null,
) =>
  queryOptions({
    queryKey: ["mobile", "active-dictionary", query, targetLanguage, userId],
    queryFn: ({ signal }) => lookupActiveDictionary({ query, targetLanguage }, userId !== null, signal),
    staleTime: 60_000,
    retry: false,
    refetchOnMount,
    refetchOnReconnect: false,
  });
