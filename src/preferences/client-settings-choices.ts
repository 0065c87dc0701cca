import type { EbookReaderSettings } from "./text-display-settings";

// Read by the checks and, at every start, by the defaults: nothing heavy may come in here.

export const targetLanguages = ["en"] as const;
export type TargetLanguage = (typeof targetLanguages)[number];

export const episodeChatPersonas = [
  "patient-coach",
  "direct-coach",
  "curious-classmate",
  "cultural-guide",
  "snarky-friend",
  "tsundere-scholar",
  "theatrical-villain",
  "laidback-strategist",
] as const;
export type EpisodeChatPersona = (typeof episodeChatPersonas)[number];

/** Also for a record from before there were any. */
export const defaultEbookReaderSettings: EbookReaderSettings = {
  mode: "original",
  translationStyle: "plain",
  translationScale: 0.82,
  translationFontFamily: null,
  scale: 1,
  pageLayout: "double",
  fontFamily: null,
  lineHeight: null,
  theme: "publisher",
  translationLanguage: "zh-Hans",
};
