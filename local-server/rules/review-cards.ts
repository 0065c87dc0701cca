/*
 * Joins notes, their review schedules and the dictionary into the cards that a learner studies. A
 * card is either a note with its schedule or a bare wordbook entry, told apart by `"note" in
 * card`. Identities from clients go through `findCard`, the first answer turns an entry into a
 * note in `savedCard`, and `cardReply` gives both kinds the shape that clients read. Schedules
 * live in the user's review records and are brought up to date whenever `cardOfNote` reads a note.
 */
import type { WordbookKey } from "../../src/model/wordbooks";
import { type ReviewCardIdentity, reviewCardIdentity } from "../../src/study/review-contract";
import { entryId, wordKey, wordOfEntry } from "../dictionary/dictionary";
import type { DictionaryWord } from "../dictionary/dictionary-file";
import { knownTranslation } from "../dictionary/parallel-texts";
import type { SavedSentence, SavedWord } from "../records/notes";
import { recordsOf } from "../records/per-user";
import { type CardSchedule, newReviewRecords } from "../records/review";
import type { LearnerContext } from "../trpc";
import { findEntry } from "./dictionary-entries";
import { marked } from "./note-replies";
import { findSavedWord, notesOf, saveWord } from "./notes";
import { ownLanguage } from "./own-language";
import { begunMemory, previewRatings } from "./scheduling";
import { analyseSentence } from "./sentence-analysis";
import { notesByWord, wordbookWords } from "./wordbook-words";

export const reviewOf = ({ world, user }: Pick<LearnerContext, "world" | "user">) =>
  recordsOf(world.review, user.id, newReviewRecords);

type Note = SavedWord | SavedSentence;
/** A note with its schedule, or a wordbook's word that has no note yet. */
export type NoteCard = {
  /**
   * The item type and the note's id, as in "vocabulary:abc"; it finds the schedule and names the
   * card in the list of answers.
   */
  key: string;
  itemType: "vocabulary" | "sentence";
  note: Note;
  schedule: CardSchedule;
};
type EntryCard = { entry: DictionaryWord; wordbookKey?: string };
export type ReviewCard = NoteCard | EntryCard;

/**
 * Only a saved word has the field `word`; a sentence has `text`.
 */
const itemTypeOf = (note: Note) => ("word" in note ? "vocabulary" : "sentence");

/** Notes change elsewhere too: a new status or due time makes a new version of the schedule. */
export function cardOfNote(context: LearnerContext, note: Note): NoteCard {
  const { schedules } = reviewOf(context);
  const itemType = itemTypeOf(note);
  const key = `${itemType}:${note.id}`;
  const { learningStatus, nextReviewAt } = note;
  const known = schedules[key];
  // A note whose status went from "learning" to "mastered" under version 3 gets version 4, so an
  // answer that still expects 3 is refused. The new schedule also drops a skip and any minute
  // step. Memory survives while the note is being learnt, is rebuilt from its dates if there was
  // none, and is null for any other status.
  if (!known || known.learningStatus !== learningStatus || known.nextReviewAt !== nextReviewAt)
    schedules[key] = {
      version: known ? known.version + 1 : 0,
      learningStatus,
      nextReviewAt,
      dueKind: "learning_day",
      memory:
        learningStatus === "learning" ? (known?.memory ?? begunMemory(note.createdAt, nextReviewAt)) : null,
      skippedUntil: null,
    };
  return { key, itemType, note, schedule: schedules[key] as CardSchedule };
}

export function savedCards(context: LearnerContext, wordbookKey?: WordbookKey): NoteCard[] {
  const { words, sentences } = notesOf(context);
  const all = [...words, ...sentences].map((note) => cardOfNote(context, note));
  if (!wordbookKey) return all;
  // Both sides are compared by `wordKey`. With a wordbook given, sentences drop out.
  const book = new Set(wordbookWords(wordbookKey).map(({ word }) => wordKey(word)));
  return all.filter(({ note }) => "word" in note && book.has(wordKey(note.word)));
}

/** What waits for a review at a moment. What was skipped does so from the learner's next day on. */
export const dueNotes = (context: LearnerContext, time: number) =>
  savedCards(context).flatMap(({ note, schedule: { nextReviewAt, skippedUntil } }) =>
    nextReviewAt && [nextReviewAt, skippedUntil ?? nextReviewAt].every((from) => Date.parse(from) <= time)
      ? note
      : [],
  );

/**
 * The entries keep the wordbook's order, so a caller that slices them takes the book's first words
 * that have no note.
 */
export function unsavedEntries(context: LearnerContext, wordbookKey: WordbookKey): EntryCard[] {
  const notes = notesByWord(context);
  return wordbookWords(wordbookKey)
    .filter(({ word }) => !notes.has(wordKey(word)))
    .map((entry) => ({ entry, wordbookKey }));
}

/** The card that a client names, as it is now: a wordbook's word may have become a note. */
export function findCard(context: LearnerContext, identity: ReviewCardIdentity): ReviewCard | undefined {
  const { id, itemType, entryId: entry, wordbookKey } = reviewCardIdentity.parse(identity);
  // The prefix is the one that `cardReply` puts before the id of an unsaved word. Other ids are
  // looked for only among notes of the stated type.
  if (!id.startsWith("entry:")) {
    const { words, sentences } = notesOf(context);
    const note = (itemType === "vocabulary" ? words : sentences).find((candidate) => candidate.id === id);
    return note && cardOfNote(context, note);
  }
  // The prefixed id is not taken apart: the word is found by the separate `entryId`, and without
  // one there is no card. A note saved since the card was sent takes the place of the entry.
  const word = entry ? wordOfEntry(entry) : undefined;
  const note = word && findSavedWord(context, word.word);
  return note ? cardOfNote(context, note) : word && { entry: word, wordbookKey };
}

/** A wordbook's word becomes a note with its first answer. */
export function savedCard(context: LearnerContext, card: ReviewCard): NoteCard {
  if ("note" in card) return card;
  // When `findEntry` gives nothing, the empty object leaves these fields undefined: the word then
  // comes from the card and the others are saved as null.
  const { id, word, translation, pos } = findEntry(context, entryId(card.entry), ownLanguage(context)) ?? {};
  const note = saveWord(context, {
    word: word ?? card.entry.word,
    dictionaryEntryId: id ?? null,
    translation: translation ?? null,
    partOfSpeech: pos ?? null,
    learningStatus: "new",
  });
  return cardOfNote(context, note);
}

function wordFields(context: LearnerContext, id: string | null) {
  // `corpus` is left out of the reply. Without an id or an entry the spread is empty, which the
  // check for "id" below turns into undefined.
  const { corpus: _, ...entry } = (id && findEntry(context, id, ownLanguage(context))) || {};
  return "id" in entry ? entry : undefined;
}

function noteFields(context: LearnerContext, note: Note) {
  const { id, language, learningStatus, translation } = note;
  const common = { id, language, learningStatus, translation };
  if (!("word" in note)) {
    // The explanation is worked out at each read, in the learner's present language.
    const explanation = analyseSentence(note.text, ownLanguage(context)).markdown;
    return { ...common, prompt: note.text, explanation };
  }
  // Only the first example is shown. Its translation counts as one of the context only if the
  // example has a `contextId`.
  const [example] = note.examples;
  return {
    ...common,
    prompt: note.word,
    dictionaryEntry: wordFields(context, note.dictionaryEntryId),
    contextTranslation: example?.contextId ? example.translation : undefined,
    sourceSentence: example && marked(example.sentence, note.word),
    // The parallel texts are Chinese.
    sourceSentenceTranslation:
      example && ownLanguage(context) === "zh-Hans" ? knownTranslation(example.sentence) : undefined,
  };
}

/** The card as clients read it. */
export function cardReply(context: LearnerContext, card: ReviewCard) {
  // One moment serves the previews and `previewedAt`, so that they agree.
  const now = context.now();
  const previewedAt = new Date(now).toISOString();
  if ("note" in card) {
    const { version, dueKind, nextReviewAt, memory } = card.schedule;
    return {
      ...noteFields(context, card.note),
      itemType: card.itemType,
      scheduleVersion: version,
      fsrsState: memory?.fsrsState ?? 1,
      dueKind,
      nextReviewAt,
      previews: previewRatings(memory, now),
      previewedAt,
    };
  }
  const id = entryId(card.entry);
  // An unsaved word gets the values of an untouched card. Its version 0 must match what
  // `requireVersion` expects, and its id needs the prefix that `findCard` looks for.
  return {
    id: `entry:${id}`,
    itemType: "vocabulary" as const,
    wordbookKey: card.wordbookKey,
    entryId: id,
    prompt: card.entry.word,
    language: "en",
    learningStatus: "new" as const,
    dictionaryEntry: wordFields(context, id),
    scheduleVersion: 0,
    fsrsState: 1 as const,
    dueKind: "learning_day" as const,
    nextReviewAt: null,
    previews: previewRatings(null, now),
    previewedAt,
  };
}
