/*
 * Sorts the dictionary's ranked words into wordbooks and reads a learner's progress in them from
 * the notes. The books are the same for everyone and are built once; the statuses are looked up by
 * word at each call. A word that stands in several books therefore has one status in all of them,
 * and changing it means changing or creating its note.
 */
import type { LearningStatus } from "../../src/model/learning-status";
import { wordbooks as catalogue, type WordbookDefinition, type WordbookKey } from "../../src/model/wordbooks";
import { dictionary, entryId, wordKey, wordOfEntry } from "../dictionary/dictionary";
import type { DictionaryWord } from "../dictionary/dictionary-file";
import type { SavedWord } from "../records/notes";
import { type LearnerContext, refusal } from "../trpc";
import { translationOf } from "./dictionary-entries";
import { findSavedWord, notesOf, saveWord, setStatus } from "./notes";
import { ownLanguage } from "./own-language";

const mostFrequent = 8000;

/** Whether the dictionary can tell that a word belongs to the book; nothing for books with lists of their own. */
function membership({ cefrLevels, tag, snapshotOrder }: WordbookDefinition) {
  // The first property that is set decides: a book with levels is not tested for its tag or its
  // order.
  if (cefrLevels) return ({ level }: DictionaryWord) => cefrLevels.some((one) => one === level);
  if (tag) return ({ exams }: DictionaryWord) => exams.includes(tag);
  if (snapshotOrder) return ({ rank }: DictionaryWord) => rank !== null && rank <= mostFrequent;
  return undefined;
}

/**
 * Filled at the first use and then kept. Callers get these very arrays, so a list must be copied
 * before it is sorted.
 */
let books: Map<WordbookKey, DictionaryWord[]> | undefined;

function wordsByBook() {
  if (books) return books;
  // The filter makes a new array, so sorting leaves the dictionary's own order alone. Words
  // without a rank drop out here and reach no book, even where their level or exam would fit.
  const ranked = dictionary()
    .words.filter(({ rank }) => rank !== null)
    .sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0));
  books = new Map(
    catalogue.flatMap((book) => {
      const belongs = membership(book);
      return belongs ? [[book.key, ranked.filter(belongs)] as const] : [];
    }),
  );
  return books;
}

export function wordbookWords(key: WordbookKey) {
  const words = wordsByBook().get(key);
  if (!words) throw refusal("NOT_FOUND", "This wordbook has no words here");
  return words;
}

/** The learner's notes by word: they are the progress in every wordbook. */
export const notesByWord = (context: LearnerContext) =>
  new Map(notesOf(context).words.map((note) => [wordKey(note.word), note]));

function countStatuses(words: DictionaryWord[], notes: Map<string, SavedWord>) {
  const counts: Record<LearningStatus, number> = { new: 0, learning: 0, mastered: 0 };
  // A word without a note counts as new, so the three totals add up to the number of words.
  for (const { word } of words) counts[notes.get(wordKey(word))?.learningStatus ?? "new"] += 1;
  return Object.entries(counts).map(([learningStatus, total]) => ({ learningStatus, total }));
}

export function listWordbooks(context: LearnerContext) {
  const notes = notesByWord(context);
  return catalogue.flatMap(({ key, label, description }) => {
    const words = wordsByBook().get(key);
    if (!words) return [];
    return [{ key, label, description, total: words.length, statusCounts: countStatuses(words, notes) }];
  });
}

export const wordbookSorts = ["frequency", "bnc", "collins", "frq", "alphabetical"] as const;
type WordbookSort = (typeof wordbookSorts)[number];

/** The words come by frequency; the dictionary has no Collins grades, so its levels stand in for them. */
export function sortedWords(words: DictionaryWord[], sort: WordbookSort) {
  if (sort === "alphabetical") return [...words].sort((a, b) => a.word.localeCompare(b.word, "en"));
  if (sort === "bnc") return [...words].sort((a, b) => b.printed - a.printed);
  // Words without a level compare as "Z" and so come after the graded ones; within a level the
  // alphabet decides.
  if (sort === "collins")
    return [...words].sort(
      (a, b) => (a.level ?? "Z").localeCompare(b.level ?? "Z") || a.word.localeCompare(b.word, "en"),
    );
  return words;
}

/** Gives the word a status, and a note where it has none. True when that changed anything. */
export function setWordStatus(context: LearnerContext, id: string, learningStatus: LearningStatus) {
  const entry = wordOfEntry(id);
  if (!entry) throw refusal("NOT_FOUND", "There is no such wordbook entry");
  const known = findSavedWord(context, entry.word);
  // A word without a note gets past this check even when the status is "new": it receives a note,
  // and the result is true.
  if (known?.learningStatus === learningStatus) return false;
  const note =
    known ??
    saveWord(context, {
      word: entry.word,
      dictionaryEntryId: entryId(entry),
      translation: translationOf(entry, ownLanguage(context)),
      partOfSpeech: entry.senses[0]?.pos ?? null,
      learningStatus,
    });
  setStatus(note, learningStatus, context);
  return true;
}
