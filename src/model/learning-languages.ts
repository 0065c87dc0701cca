import { z } from "zod";
import type { AppLanguage } from "./app-language";

/** The languages in which a learner reads translations, definitions and explanations. */
export const learningLanguages = ["en", "zh-Hans", "ja", "de", "ko", "hi"] as const;
export type LearningLanguage = (typeof learningLanguages)[number];
export const learningLanguageSchema = z.enum(learningLanguages);

export const learningLanguageLabels: Record<LearningLanguage, string> = {
  en: "English",
  "zh-Hans": "简体中文",
  ja: "日本語",
  de: "Deutsch",
  ko: "한국어",
  hi: "हिन्दी",
};

export const learningLanguageUiLocales: Record<LearningLanguage, AppLanguage> = {
  en: "en-US",
  "zh-Hans": "zh-CN",
  ja: "ja-JP",
  de: "de-DE",
  ko: "ko-KR",
  hi: "hi-IN",
};

/** Takes an interface language or a learning language's own code; anything else has no learning language. */
export const learningLanguageForLocale = (locale: string) =>
  learningLanguages.find((code) => code === locale || learningLanguageUiLocales[code] === locale);
