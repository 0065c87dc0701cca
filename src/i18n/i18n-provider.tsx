/*
 * Gives the components below it the interface language, a way to change it, and the i18n instance
 * that translates. The choice lives in a stored value outside React: the provider subscribes to
 * it, and applying a value switches i18n to that language. Until there is a choice, the language
 * that i18n already has is shown.
 */
import { createContext, type ReactNode, use, useEffect } from "react";
import { I18nextProvider } from "react-i18next";
import { type AppLanguage, supportedLanguages } from "@/model/app-language";
import { storedValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { i18n } from "./runtime";

type I18nValue = {
  /** True until the stored choice has been looked up. */
  isLoading: boolean;
  language: AppLanguage;
  setLanguage: (language: AppLanguage) => void;
  supportedLanguages: readonly AppLanguage[];
};

/**
 * Undefined by default, so that useI18n can tell a missing provider from a real value.
 */
export const I18nContext = createContext<I18nValue | undefined>(undefined);

export const storedLanguage = storedValue({
  key: "brimvex.language",
  name: "app language",
  // Accepts only an exact tag from the list; other text gives undefined, so an outdated entry
  // cannot become the language.
  parse: (text) => supportedLanguages.find((known) => known === text),
  apply: (language) => i18n.changeLanguage(language),
});

export function I18nProvider({ children }: { children: ReactNode }) {
  // The fallback covers both the time of reading and a learner who has not chosen yet.
  const { value: language = i18n.language as AppLanguage, isReading: isLoading } = useStore(storedLanguage);
  const setLanguage = storedLanguage.set;
  // Whoever mounts it again reads what is stored by then.
  useEffect(() => storedLanguage.forget, []);
  return (
    <I18nContext value={{ isLoading, language, setLanguage, supportedLanguages }}>
      <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
    </I18nContext>
  );
}

export function useI18n() {
  const value = use(I18nContext);
  // Fails at once, where a silent default would leave a component with a language that cannot be
  // changed.
  if (!value) throw new Error("useI18n must be used inside I18nProvider.");
  return value;
}
