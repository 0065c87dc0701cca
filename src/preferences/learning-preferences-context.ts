import { createContext, use } from "react";
import type { DictionaryTagPreferenceKey, DictionaryTagVisibility } from "@/model/dictionary-tags";
import type { LearningLanguage } from "@/model/learning-languages";
import type { TargetLanguage } from "./client-settings-choices";

export type LearningPreferences = {
  /** The learner's own language, for translations and explanations. */
  nativeSubtitleLanguage: LearningLanguage;
  targetLanguage: TargetLanguage;
  /** The own language follows the interface language that the account uses on the web. */
  translationFollowsUi: boolean;
  supportsTranslationFollowing: boolean;
  dictionaryTagVisibility?: DictionaryTagVisibility;
  supportsDictionaryTagVisibility: boolean;
  /** A change asked for while another is being saved is dropped. */
  setNativeSubtitleLanguage: (language: string) => void;
  setTargetLanguage: (language: string) => void;
  setTranslationFollowsUi: (on: boolean) => void;
  setDictionaryTagVisibility: (tag: DictionaryTagPreferenceKey, visible: boolean) => void;
  /** True until the account's record has arrived; the defaults are shown meanwhile. */
  isLoading: boolean;
  isSaving: boolean;
  loadError: boolean;
  saveError: boolean;
  refresh: () => void;
};

export const LearningPreferencesContext = createContext<LearningPreferences | null>(null);

export function useLearningPreferences() {
  const value = use(LearningPreferencesContext);
  if (!value) throw new Error("useLearningPreferences must be used inside LearningPreferencesProvider.");
  return value;
}
