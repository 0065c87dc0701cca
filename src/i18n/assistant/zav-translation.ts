import { createInstance } from "i18next";
import { type AppLanguage, supportedLanguages } from "@/model/app-language";
import { zavCopy } from "./zav-copy";

// Apart from the interface's own texts: these come in the language that is asked for, not in the learner's.
const translation = createInstance();
translation.init({
  resources: Object.fromEntries(
    Object.entries(zavCopy).map(([language, tree]) => [language, { translation: tree }]),
  ),
  lng: "zh-CN",
  fallbackLng: "en-US",
  initAsync: false,
  interpolation: { escapeValue: false },
});

export const zavUiLocale = (language: string): AppLanguage =>
  supportedLanguages.find((locale) => language.startsWith(locale.slice(0, 2))) ?? "zh-CN";

export function getZavTranslation(language: string) {
  const locale = zavUiLocale(language);
  return { t: translation.getFixedT(locale), i18n: { language: locale } };
}
