import { createContext, type ReactNode, use, useEffect, useRef, useState } from "react";
import { I18nextProvider } from "react-i18next";
import { type AppLanguage, supportedLanguages } from "@/model/app-language";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { i18n } from "./runtime";

type I18nValue = {
  /** True until the stored choice has been looked up. */
  isLoading: boolean;
  language: AppLanguage;
  setLanguage: (language: AppLanguage) => void;
  supportedLanguages: readonly AppLanguage[];
};

const languageKey = "brimvex.language";

export const I18nContext = createContext<I18nValue | undefined>(undefined);

export function I18nProvider({ children }: { children: ReactNode }) {
  const [language, showLanguage] = useState(() => i18n.language as AppLanguage);
  const [isLoading, setIsLoading] = useState(true);
  const chosen = useRef(false);

  useEffect(() => {
    let mounted = true;
    readSetting(languageKey)
      .then(async (stored) => {
        const restored = supportedLanguages.find((known) => known === stored);
        if (!mounted || chosen.current || !restored) return;
        showLanguage(restored);
        await i18n.changeLanguage(restored);
      })
      .catch((error) => console.warn("Could not restore app language", error))
      .finally(() => mounted && setIsLoading(false));
    return () => {
      mounted = false;
    };
  }, []);

  function setLanguage(next: AppLanguage) {
    chosen.current = true;
    showLanguage(next);
    writeSetting(languageKey, next).catch(() => {});
    void i18n.changeLanguage(next);
  }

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
