/*
 * Keeps a learner's saved words and sentences. Saving first looks for a note with the same word
 * key or the same text and creates one only if there is none; then the place is recorded on the
 * note, and for a word the example too. Notes are changed in place and never written back, so the
 * code relies on recordsOf handing out the same live record on each call. A status change and a
 * new note follow one rule: "learning" has a next review time, other statuses have null.
 */
import { randomUUID } from "node:crypto";
import type { z } from "zod";
import type { LearningStatus } from "../../src/model/learning-status";
import { wordKey } from "../dictionary/dictionary";
import { type NoteSource, newNotes, type SavedSentence, type SavedWord } from "../records/notes";
import { recordsOf } from "../records/per-user";
import { type LearnerContext, refusal } from "../trpc";
import type { sentenceSource, wordSource } from "./note-inputs";

export const notesOf = ({ world, user }: Pick<LearnerContext, "world" | "user">) =>
  recordsOf(world.notes, user.id, newNotes);

const newId = (mark: string) => `${mark}_${randomUUID()}`;

export function requireNote<Note extends { id: string }>(notes: Note[], id: string): Note {
  const note = notes.find((candidate) => candidate.id === id);
  if (!note) throw refusal("NOT_FOUND", "There is no such note");
  return note;
}

/**
 * Both sides are compared by key, so spellings that wordKey maps to one key count as the same
 * word.
 */
export const findSavedWord = (context: Pick<LearnerContext, "world" | "user">, text: string) => {
  const key = wordKey(text);
  return notesOf(context).words.find(({ word }) => wordKey(word) === key);
};

/** A new status takes the note out of the schedule or puts it back in. */
export function setStatus(
  note: SavedWord | SavedSentence,
  learningStatus: LearningStatus,
  { now }: Pick<LearnerContext, "now">,
) {
  // Sending the same status again must not touch the schedule: a note due next week would
  // otherwise be due now.
  if (note.learningStatus === learningStatus) return;
  const at = new Date(now()).toISOString();
  Object.assign(note, {
    learningStatus,
    updatedAt: at,
    nextReviewAt: learningStatus === "learning" ? at : null,
  });
}

type EpisodePlace = Partial<
  Record<"episodeId" | "episodeName", string> & Record<"episodeStartTime" | "episodeEndTime", number>
>;
type PlaceInput = Pick<z.infer<typeof sentenceSource>, "ebookSource" | "pdfSource" | "zavSource"> & {
  episode?: EpisodePlace;
  document?: { documentId: string; documentSectionId?: string };
};

/** The place in one form, whichever of the inputs named it; nothing for a text without a source. */
function placeOf({
  episode,
  document,
  ebookSource,
  pdfSource,
  zavSource,
}: PlaceInput): Omit<NoteSource, "id" | "text"> | null {
  // The order decides when several inputs are given: a zav source, then an episode, then a
  // document. An episode object without an id falls through, which matters because saveSentence
  // passes one for every sentence.
  if (zavSource) return { zavSessionId: zavSource.sessionId, chatMessageId: zavSource.messageId };
  if (episode?.episodeId)
    return {
      episodeId: episode.episodeId,
      episodeName: episode.episodeName,
      startTime: episode.episodeStartTime,
      endTime: episode.episodeEndTime,
    };
  // Only the id comes from the first of these that is present. The locators are read from their
  // own inputs, so they are kept even when `document` gives the id.
  const inDocument = document ?? ebookSource ?? pdfSource;
  if (!inDocument) return null;
  return {
    documentId: inDocument.documentId,
    documentSectionId: document?.documentSectionId,
    ebookLocator: ebookSource?.ebookLocator,
    pdfLocator: pdfSource?.pdfLocator,
  };
}

/** Adds a place to a note once, and puts it first. */
function addSource(
  note: SavedWord | SavedSentence,
  text: string | null,
  place: PlaceInput,
): NoteSource | undefined {
  const found = placeOf(place);
  if (!found) return undefined;
  // Compared as JSON: undefined fields drop out, but the order of keys counts, first id and text,
  // then the fields as placeOf writes them. Reordering them there would make stored places look
  // new. Both ids are set alike so that they don't count.
  const same = (source: NoteSource) =>
    JSON.stringify({ ...source, id: "" }) === JSON.stringify({ id: "", text, ...found });
  const source = note.sources.find(same) ?? { id: newId("src"), text, ...found };
  // A known place moves to the front with its old id, so examples that name it by sourceId stay
  // linked.
  note.sources = [source, ...note.sources.filter((other) => other !== source)];
  return source;
}

export type WordToSave = {
  word: string;
  dictionaryEntryId: string | null;
  translation: string | null;
  partOfSpeech: string | null;
  learningStatus: LearningStatus;
  source?: z.infer<typeof wordSource> & Pick<PlaceInput, "zavSource">;
  sentence?: string;
  /** The stored meaning that it is saved with. */
  contextId?: string;
};

/**
 * One timestamp serves all the dates, so a new note in "learning" is due for review at once.
 */
export const newNote = (now: number, learningStatus: LearningStatus, language: string) => {
  const createdAt = new Date(now).toISOString();
  return {
    language,
    learningStatus,
    createdAt,
    updatedAt: createdAt,
    nextReviewAt: learningStatus === "learning" ? createdAt : null,
    notes: null,
    sources: [],
  };
};

/** Saves a word once: a word that is there keeps its status and gains the place and the example. */
export function saveWord(
  context: Pick<LearnerContext, "world" | "user" | "now">,
  input: WordToSave,
): SavedWord {
  const { word, dictionaryEntryId, translation, partOfSpeech, learningStatus, source, sentence, contextId } =
    input;
  const { words } = notesOf(context);
  const known = findSavedWord(context, word);
  // For a known word the translation, part of speech and entry of the input don't replace the
  // stored ones; the first two can still go into a new example below.
  const note: SavedWord = known ?? {
    ...newNote(context.now(), learningStatus, "en"),
    id: newId("voc"),
    word,
    dictionaryEntryId,
    translation,
    partOfSpeech,
    examples: [],
  };
  if (!known) words.push(note);
  const { episodeSource: episode, documentSource: document, ...located } = source ?? {};
  // A word from a zav source without a sentence is stored as its own source text; from other
  // places the text is then null.
  const text = sentence ?? (located.zavSource ? word : null);
  const place = addSource(note, text, { episode, document, ...located });
  // A sentence is added once per word, compared exactly, even when it comes again from another
  // place or with another contextId. New ones go to the front, which wordReply relies on.
  if (sentence && !note.examples.some((example) => example.sentence === sentence)) {
    const example = { sentence, translation, partOfSpeech, sourceId: place?.id ?? null };
    note.examples.unshift({ id: newId("exa"), contextId: contextId ?? null, ...example });
  }
  return note;
}

type SentenceToSave = z.infer<typeof sentenceSource> & {
  text: string;
  translation?: string;
  language: string;
  learningStatus: LearningStatus;
};

export function saveSentence(context: Pick<LearnerContext, "world" | "user" | "now">, input: SentenceToSave) {
  const { text, translation = null, language, learningStatus } = input;
  // The rest also carries the text, language and status, but placeOf reads only the episode fields
  // from it.
  const { documentSource: document, ebookSource, pdfSource, zavSource, ...episode } = input;
  const { sentences } = notesOf(context);
  // The text must match exactly, so unlike words, two sentences that differ only in case become
  // two notes.
  const known = sentences.find((sentence) => sentence.text === text);
  const note: SavedSentence = known ?? {
    ...newNote(context.now(), learningStatus, language),
    id: newId("sen"),
    text,
    translation,
  };
  if (!known) sentences.push(note);
  addSource(note, text, { episode, document, ebookSource, pdfSource, zavSource });
  return note;
}

/** Changes the learner's own notes on it or how well it is known. */
export function changeNote<Note extends SavedWord | SavedSentence>(
  context: Pick<LearnerContext, "now">,
  note: Note,
  { notes, learningStatus }: { notes?: string; learningStatus?: LearningStatus },
): Note {
  // An empty string is a change too and is stored; only undefined leaves the notes as they are.
  if (notes !== undefined) Object.assign(note, { notes, updatedAt: new Date(context.now()).toISOString() });
  if (learningStatus) setStatus(note, learningStatus, context);
  return note;
}
