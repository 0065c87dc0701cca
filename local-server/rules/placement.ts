import { randomUUID } from "node:crypto";
import { type CefrLevel, cefrLevels } from "../../src/model/cefr-levels";
import type { WordbookKey } from "../../src/model/wordbooks";
import { baseForms, entryId, findWord, wordKey } from "../dictionary/dictionary";
import { phrasesIn } from "../dictionary/phrases";
import type { Assessment, Onboarding } from "../records/onboarding";
import { placementPassages } from "../records/placement-passages";
import type { LearnerContext } from "../trpc";
import { translationOf } from "./dictionary-entries";
import { newNote, notesOf } from "./notes";
import { ownLanguage } from "./own-language";
import { notesByWord, wordbookWords } from "./wordbook-words";

const cefrBook = (level: CefrLevel) => `cefr-${level.toLowerCase()}` as WordbookKey;

/**
 * The book of the learner's level, or the next one that still holds words to learn. Who doesn't know the level starts
 * with the most frequent words.
 */
export function recommendedWordbook(
  level: CefrLevel | null | undefined,
  { vocabularyLevel = "A1", vocabularyBand }: Assessment,
): WordbookKey {
  if (!level) return "frq-8000";
  const firstUnknown = cefrLevels.indexOf(vocabularyLevel) + (vocabularyBand === 3 ? 1 : 0);
  return cefrBook(cefrLevels[Math.max(cefrLevels.indexOf(level), firstUnknown)] ?? "C2");
}

/** The text is as hard as the words that the learner knows. */
export function passageOf({ assessment, passagesRead }: Onboarding) {
  const level = assessment.vocabularyLevel ?? "A1";
  const turn = passagesRead % 2 === 0 ? 0 : 1;
  const text = placementPassages[level][turn];
  const phrases = [...new Set(phrasesIn(text).map((phrase) => phrase.text))];
  return { id: `${level.toLowerCase()}-${turn + 1}`, text, phrases };
}

/** A text that was too hard puts the learner one level lower; nobody reads below A1. */
export function readingResult({ vocabularyLevel = "A1" }: Assessment, understood: boolean): Assessment {
  const readingLevel = understood ? vocabularyLevel : cefrLevels[cefrLevels.indexOf(vocabularyLevel) - 1];
  return { readingLevel, currentLevel: readingLevel ?? "A1" };
}

/**
 * Who knows the words of a band knows those of the lower levels, and of the own level as many thirds as the band says,
 * the most frequent first. A word that the learner saved is not estimated: its status is the learner's.
 */
export function estimatedWords(context: LearnerContext, { vocabularyLevel, vocabularyBand }: Assessment) {
  if (!vocabularyLevel || !vocabularyBand) return [];
  const words = wordbookWords(cefrBook(vocabularyLevel));
  const ownLevel = words.filter(({ level }) => level === vocabularyLevel);
  const tooHard = new Set(ownLevel.slice(Math.ceil((ownLevel.length * vocabularyBand) / 3)));
  const saved = notesByWord(context);
  return words.filter((word) => !tooHard.has(word) && !saved.has(wordKey(word.word)));
}

export function masterEstimatedWords(context: LearnerContext, assessment: Assessment) {
  const language = ownLanguage(context);
  const notes = estimatedWords(context, assessment).map((entry) => ({
    ...newNote(context.now(), "mastered", "en"),
    id: `voc_${randomUUID()}`,
    word: entry.word,
    dictionaryEntryId: entryId(entry),
    translation: translationOf(entry, language),
    partOfSpeech: entry.senses[0]?.pos ?? null,
    examples: [],
  }));
  notesOf(context).words.push(...notes);
}

/** The words of a text to mark: those that the learner has yet to master, and those above the learner's level. */
export function wordsToMark(context: LearnerContext, words: string[], level: CefrLevel) {
  const saved = notesByWord(context);
  return words.flatMap((word) => {
    const entry = findWord(word) ?? baseForms(word)[0]?.word;
    const status = (saved.get(wordKey(word)) ?? (entry && saved.get(wordKey(entry.word))))?.learningStatus;
    const hard = entry?.level && cefrLevels.indexOf(entry.level) > cefrLevels.indexOf(level);
    if (status === "mastered" || !(status || hard)) return [];
    return [{ word, status: status ?? "new" }];
  });
}
