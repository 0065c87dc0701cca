import { useQuery } from "@tanstack/react-query";
import { dictionaryEntryOptions } from "@/dictionary/queries";
import { useMobileDictionaryLanguage } from "@/dictionary/use-dictionary-settings";
import { isEnglish } from "@/model/is-english";
import type { ReviewQueueCard } from "./review-records";

const longestQuery = 120;

/** The full entry of an English word. The card's own meanings stand in until it is there. */
export function useDictionaryMeaning({ prompt, language }: ReviewQueueCard) {
  const { language: targetLanguage } = useMobileDictionaryLanguage();
  const { data } = useQuery({
    ...dictionaryEntryOptions(prompt, targetLanguage),
    enabled: isEnglish(language ?? "en") && prompt.length <= longestQuery,
  });
  return data?.exact ?? data?.lemma?.entry ?? undefined;
}
