import { type LanguageCode, languageCodes } from "@/model/app-language";

/** Those into which copy is translated: it is written in Chinese. */
type CopyLanguage = Exclude<LanguageCode, "zh">;
export const copyLanguages: readonly CopyLanguage[] = languageCodes.filter((code) => code !== "zh");

/** One text in the languages other than Chinese. */
export type CopyRow = Readonly<Record<CopyLanguage, string>>;

/** Keyed by the whole Chinese text as the screens write it. */
export type CopyTable = Readonly<Record<string, CopyRow>>;

/** The row of a text that reads in English wherever it does not read in Chinese. */
export const inEnglishAlone = (text: string) =>
  Object.fromEntries(copyLanguages.map((language) => [language, text])) as CopyRow;
