import type { DictionaryWord } from "../dictionary/dictionary-file";
import type { Catalogue } from "./catalogue";
import { sampleWords } from "./sample-notes";

/** What a word or phrase means in one sentence. */
export type StoredMeaning = {
  id: string;
  /** The word or phrase as it stands in the sentence. */
  text: string;
  sentence: string;
  targetLanguage: string;
  translation: string;
  partOfSpeech: string;
  dictionaryEntryId: string | null;
};

type StoredAnalysis = {
  sentence: string;
  targetLanguage: string;
  translation: string;
  markdown: string;
};

export type GeneratedEntry = {
  id: string;
  key: string;
  targetLanguage: string;
  readyAt: number;
  word: DictionaryWord;
};

/** What was generated once is kept for everybody, and reading it again is free. */
export type AiTexts = { meanings: StoredMeaning[]; analyses: StoredAnalysis[]; entries: GeneratedEntry[] };

/** The meanings that the saved words were made from. */
export const seedAiTexts = ({ catalogue }: { catalogue: Catalogue }): AiTexts => ({
  meanings: sampleWords(catalogue).map(({ id, word, line, meaning: { entryId, ...meaning } }) => ({
    ...meaning,
    id: `ctx_${id}`,
    text: word,
    sentence: line.text,
    targetLanguage: "zh-Hans",
    dictionaryEntryId: entryId,
  })),
  analyses: [],
  entries: [],
});
