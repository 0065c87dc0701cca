import { useQuery } from "@tanstack/react-query";
import { dictionaryLookupResultSchema } from "@/dictionary/dictionary-entry";
import { useMobileDictionaryLanguage } from "@/dictionary/use-dictionary-settings";
import { trpcClient } from "@/server/transport/procedure-client";
import type { ReviewQueueCard } from "./review-records";

const longestQuery = 120;

/** The full entry of an English word. The card's own meanings stand in until it is there. */
export function useDictionaryMeaning({ prompt, language }: ReviewQueueCard) {
  const { language: targetLanguage } = useMobileDictionaryLanguage();
  const isEnglish = /^(en([-_].*)?|english)$/i.test(language ?? "en");
  const { data } = useQuery({
    // Shared with the notebook's dictionary meanings.
    queryKey: ["mobile", "dictionary", "lookup", prompt, targetLanguage],
    queryFn: async ({ signal }) =>
      dictionaryLookupResultSchema.parse(
        await trpcClient.dictionary.lookup.query({ query: prompt, targetLanguage }, { signal }),
      ),
    enabled: isEnglish && prompt.length <= longestQuery,
  });
  return data?.exact ?? data?.lemma?.entry ?? undefined;
}
