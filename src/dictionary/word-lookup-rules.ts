import { isEnglish } from "@/model/is-english";
import type { LearningSource } from "@/model/learning-sources";
import { normalizePhraseKey } from "@/model/phrase-key";
import type { MobileWordContext } from "@/server/data/word-context";
import type { VocabularyHighlight } from "@/server/data/word-lookup";
import type { DictionaryEntry } from "./dictionary-entry";
import { isAiDictionaryQuery } from "./dictionary-text";

type Size = { width: number; height: number };
type Point = { x?: number; y?: number };
type Insets = { top: number; right: number; bottom: number; left: number };

const margin = 16;

/** Below the tapped word where the card fits, else above it, always clear of the window's edges and what covers them. */
export function placeLookupCard(
  window: Size,
  { x = window.width / 2, y = window.height / 2 }: Point,
  insets: Insets,
) {
  const start = insets.left + margin;
  const end = window.width - insets.right - margin;
  const bottom = window.height - insets.bottom;
  const width = Math.min(320, end - start);
  const wanted = y + 310 < bottom - 24 ? y + 20 : Math.max(64, y - 290);
  const top = Math.max(insets.top + margin, Math.min(wanted, bottom - 350));
  return {
    width,
    top,
    left: Math.max(start, Math.min(x - width / 2, end - width)),
    maxHeight: Math.max(1, bottom - top - margin),
  };
}

/** Only English words of an episode or document have an entry in the active dictionary. */
export const hasActiveDictionary = (word: string, source: LearningSource, sourceLanguage: string) =>
  Boolean(source.episodeId || source.documentId) && isEnglish(sourceLanguage) && isAiDictionaryQuery(word);

type Answers = {
  /** What the server had stored. */
  read: MobileWordContext | undefined;
  /** What it wrote because nothing was stored. */
  generated: MobileWordContext | undefined;
  entry: DictionaryEntry | null | undefined;
};

const filled = <Item>(list: readonly Item[] | undefined) => (list?.length ? list : undefined);

/** Puts the three answers together; each value comes from the first that has it. */
export function combineAnswers({ read, generated, entry }: Answers) {
  const shown = read?.id ? read : (generated ?? read);
  return {
    shown,
    dictionaryEntryId: shown?.dictionaryEntryId ?? read?.dictionaryEntryId ?? entry?.id,
    provenance: shown?.provenance ?? read?.provenance ?? entry?.provenance,
    aiSenses:
      filled(shown?.generatedSenses) ??
      filled(read?.generatedSenses) ??
      (entry?.provenance && filled(entry.corpus?.senses)),
    definition: shown?.definition ?? read?.definition ?? entry?.translation ?? entry?.definition,
    corpus: filled(entry?.corpus?.senses) && entry?.corpus,
  };
}

export const savedStatus = (word: string, saved: readonly VocabularyHighlight[] | undefined) => {
  const key = normalizePhraseKey(word);
  return saved?.find((row) => normalizePhraseKey(row.word) === key)?.learningStatus;
};
