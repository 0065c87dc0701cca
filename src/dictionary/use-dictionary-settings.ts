import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { use } from "react";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { LearningLanguage } from "@/model/learning-languages";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { LearningPreferencesContext } from "@/preferences/learning-preferences-context";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { chooseDictionaryLanguage } from "./dictionary-language";

const storageKey = "brimvex.dictionary.displayLanguage";
const displayLanguageQuery = queryOptions({
  queryKey: ["dictionary", "display-language"],
  queryFn: () => readSetting(storageKey),
  staleTime: Number.POSITIVE_INFINITY,
});

/** The language in which every dictionary view shows its meanings. */
export function useMobileDictionaryLanguage() {
  const cache = useQueryClient();
  const stored = useQuery(displayLanguageQuery);
  const change = useSingleMutation({
    mutationFn: (language: LearningLanguage) => writeSetting(storageKey, language),
    onSuccess: (_, language) => cache.setQueryData(displayLanguageQuery.queryKey, language),
  });
  const native = use(LearningPreferencesContext)?.nativeSubtitleLanguage;
  return { language: chooseDictionaryLanguage(stored.data, native, useInterfaceLanguage()), change };
}

/** The learner's choice of dictionary tags; none outside the preferences provider. */
export const useMobileDictionaryTagVisibility = () =>
  use(LearningPreferencesContext)?.dictionaryTagVisibility;
