import { createContext, type ReactNode, use } from "react";
import { I18nextProvider } from "react-i18next";
import { type AppLanguage, supportedLanguages } from "@/model/app-language";
import { useStoredChoice } from "@/platform/stored-choice";
import { i18n } from "./runtime";

type I18nValue = {
  /** True until the stored choice has been looked up. */
  isLoading: boolean;
  language: AppLanguage;
  setLanguage: (language: AppLanguage) => void;
  supportedLanguages: readonly AppLanguage[];
};

export const I18nContext = createContext<I18nValue | undefined>(undefined);

export function I18nProvider({ children }: { children: ReactNode }) {
  const {
    value: language,
    isLoading,
    choose: setLanguage,
  } = useStoredChoice({
    key: "brimvex.language",
    name: "app language",
    values: supportedLanguages,
    initial: i18n.language as AppLanguage,
    apply: (next) => i18n.changeLanguage(next),
  });
  return (
    <I18nContext value={{ isLoading, language, setLanguage, supportedLanguages }}>
      <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
    </I18nContext>
  );
}

export function useI18n() {
  const value = use(I18nContext);
  if (!value) throw new Error("useI18n must be used inside I18nProvider.");
  return value;
}
