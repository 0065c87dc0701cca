import { useInfiniteQuery, useMutation, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { documentPlaceSchema } from "@/notebook/note-source-places";
import { invalidateStudyData } from "@/server/cache/invalidation";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { trpcClient } from "@/server/transport/procedure-client";
import { useStudyUserId } from "./study-plan";

const text = z.string().nullish().catch(undefined);
const seconds = z.number().nullish().catch(undefined);

const listOf = <Item extends z.ZodType>(item: Item) =>
  z
    .array(z.unknown())
    .catch([])
    .transform((list) => list.flatMap((value) => item.safeParse(value).data ?? []) as z.infer<Item>[]);

const relatedWordSchema = z.object({
  word: z.string(),
  /** What form of the base it is. */
  kinds: z.array(z.string()).catch([]),
  /** The learner's note for it. */
  saved: z.object({ learningStatus: z.string() }).nullish().catch(undefined),
  entry: z
    .object({ id: z.string(), translation: text, definition: text, audio: text })
    .nullish()
    .catch(undefined),
});
export type RelatedWordForm = z.infer<typeof relatedWordSchema>;

const contextSourceSchema = documentPlaceSchema.extend({
  id: z.string(),
  title: text,
  episodeId: text,
  startTime: seconds,
  endTime: seconds,
});
export type ContextSource = z.infer<typeof contextSourceSchema>;

const contextSchema = z.object({
  id: z.string(),
  sentence: z.string(),
  translation: text,
  partOfSpeech: text,
  sources: listOf(contextSourceSchema),
});
export type WordContext = z.infer<typeof contextSchema>;

const groupSchema = z.object({
  base: z.string(),
  /** The base form is a guess. */
  ambiguous: z.boolean().catch(false),
  forms: listOf(relatedWordSchema),
});
export type WordFormGroup = z.infer<typeof groupSchema>;

const rootSchema = z.object({
  entry: z.string(),
  meaning: z.string(),
  origin: text,
  examples: listOf(relatedWordSchema),
});
export type WordRoot = z.infer<typeof rootSchema>;

const cardDetailsSchema = z.object({
  contexts: listOf(contextSchema),
  groups: listOf(groupSchema),
  roots: listOf(rootSchema),
  nextPage: z.number().nullish().catch(undefined),
});

export type CardDetailsInput = {
  word: string;
  language: string;
  vocabularyId?: string;
  sourceSentence?: string;
};

/** The surroundings of a word. Its forms and roots come with the first page, further pages bring contexts alone. */
export function useCardDetails({ sourceSentence, ...word }: CardDetailsInput) {
  const userId = useStudyUserId();
  const input = { ...word, sourceSentence: sourceSentence || undefined };
  const details = useInfiniteQuery({
    queryKey: ["mobile", "dictionary-card", userId, input],
    queryFn: async ({ pageParam: page }) =>
      cardDetailsSchema.parse(await trpcClient.dictionary.cardDetails.query({ ...input, page })),
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
    enabled: userId !== undefined,
  });
  useStudyRefresh(details.refetch, userId !== undefined);
  return details;
}

export function useSaveRelatedWord() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: (dictionaryEntryId: string): Promise<unknown> =>
      trpcClient.vocabulary.saveDictionaryEntry.mutate({ dictionaryEntryId, onlyIfMissing: true }),
    onSuccess: () =>
      Promise.all([
        cache.invalidateQueries({ queryKey: ["mobile", "dictionary-card"] }),
        invalidateStudyData(cache),
      ]),
  });
}
