/** The interface languages, in the order in which pickers list them. */
export const supportedLanguages = ["en-US", "zh-CN", "ja-JP", "ko-KR", "de-DE", "hi-IN"] as const;
export type AppLanguage = (typeof supportedLanguages)[number];

const names: Record<AppLanguage, string> = {
  "en-US": "English",
  "zh-CN": "中文",
  "ja-JP": "日本語",
  "ko-KR": "한국어",
  "de-DE": "Deutsch",
  "hi-IN": "हिन्दी",
};

/** The language's own name, which no interface language translates. */
export const languageLabel = (language: AppLanguage) => names[language];
