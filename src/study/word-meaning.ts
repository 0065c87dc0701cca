import type { DictionaryEntry } from "@/dictionary/dictionary-entry";
import { sameWord } from "@/model/phrase-key";
import type { ReviewQueueCard } from "./review-records";

/** Stored texts may write their line breaks out. */
export const cleanText = (text: string | null | undefined) =>
  text?.replaceAll("\\n", "\n").trim() || undefined;

const longText = 180;
const manyLines = 3;

/** What the back of a word card says, from the dictionary or from the card itself. */
export function wordMeaning(card: ReviewQueueCard, found: DictionaryEntry | undefined) {
  const { dictionaryEntry } = card;
  const corpus = found?.corpus?.senses.length ? found.corpus : undefined;
  const translation = cleanText(dictionaryEntry?.translation);
  const definition = cleanText(dictionaryEntry?.definition) ?? cleanText(card.definition);
  const texts = [translation, definition].filter((text) => text !== undefined);
  const base = corpus ? found?.word : dictionaryEntry?.word;
  return {
    corpus,
    translation,
    definition,
    inContext:
      cleanText(card.contextTranslation) ?? (dictionaryEntry ? undefined : cleanText(card.translation)),
    collapsible: corpus
      ? corpus.senses.length > manyLines
      : texts.join("").length > longText || texts.join("\n").split("\n").length > manyLines,
    /** Named where the entry is that of another form. */
    base: base && !sameWord(base, card.prompt) ? base : undefined,
  };
}
