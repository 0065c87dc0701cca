export const readerTranslationModes = ["source", "chinese", "english", "japanese"] as const;
export type ReaderTranslationMode = (typeof readerTranslationModes)[number];

/** The language to ask a translation in, by the server's own names; none for the text as it is. */
export const readerTargetLanguage = (mode: ReaderTranslationMode) => (mode === "source" ? undefined : mode);

const labels: Record<ReaderTranslationMode, string> = {
  source: "原文",
  chinese: "中文译文",
  english: "英文",
  japanese: "日文",
};

/** Chinese copy, which the widget that shows it localizes. */
export const readerLanguageLabel = (mode: ReaderTranslationMode) => labels[mode];
