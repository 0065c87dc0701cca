/*
 * Supplies the dictionary's display language and the learner's tag visibility. The language is
 * chosen from three candidates: the stored choice, the native subtitle language from the
 * preferences and the language of the interface.
 */
import { use } from "react";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { learningLanguageSchema } from "@/model/learning-languages";
import { storedValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { LearningPreferencesContext } from "@/preferences/learning-preferences-context";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { chooseDictionaryLanguage } from "./dictionary-language";

/**
 * Created once for the module, so each caller of the hook below reads and saves the same value
 * under this key.
 */
const displayLanguage = storedValue({
  key: "brimvex.dictionary.displayLanguage",
  name: "dictionary language",
  parse: (text) => learningLanguageSchema.parse(text),
});

/** The language in which every dictionary view shows its meanings. */
export function useMobileDictionaryLanguage() {
  const { value: chosen } = useStore(displayLanguage);
  const change = useSingleMutation({ mutationFn: displayLanguage.save });
  // The context may be empty outside its provider; the native language is then undefined and the
  // choice rests on the other two.
  const native = use(LearningPreferencesContext)?.nativeSubtitleLanguage;
  return { language: chooseDictionaryLanguage(chosen, native, useInterfaceLanguage()), change };
}

/** The learner's choice of dictionary tags; none outside the preferences provider. */
export const useMobileDictionaryTagVisibility = () =>
  use(LearningPreferencesContext)?.dictionaryTagVisibility;
