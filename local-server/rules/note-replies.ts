/*
 * Turns stored notes, their sources and their examples into reply objects. The reply builders look
 * up the document, episode or conversation behind a source through one shared helper, which also
 * settles the title, and mostly put null where the source lacks a field. Nothing here changes the
 * stored notes.
 */
import { learningStatuses } from "../../src/model/learning-status";
import { wordKey } from "../dictionary/dictionary";
import type { NoteExample, NoteSource, SavedSentence, SavedWord } from "../records/notes";
import type { LearnerContext } from "../trpc";
import { conversationsOf } from "./conversations";
import { findEntry } from "./dictionary-entries";
import { findDocument, findEpisode } from "./material-replies";
import { ownLanguage } from "./own-language";

/**
 * The source is undefined for a note that was saved without a place; the lookups are then skipped
 * and the title is null.
 */
function materialOf(context: LearnerContext, source: NoteSource | undefined) {
  const document = source?.documentId ? findDocument(context, source.documentId) : undefined;
  const episode = source?.episodeId ? findEpisode(context, source.episodeId) : undefined;
  const conversation =
    source?.zavSessionId && conversationsOf(context).find(({ id }) => id === source.zavSessionId);
  // The document's title wins, then the episode name kept with the source, then the name of the
  // episode as it is found now. A conversation's title counts only when all of these are missing.
  const title = document?.title ?? source?.episodeName ?? episode?.name;
  return { document, title: title ?? (conversation ? conversation.title : null) };
}

/** Where the note was saved: in the episode that is asked for, else at the latest place. */
function placeFields(context: LearnerContext, note: SavedWord | SavedSentence, episodeId?: string) {
  // The first source is the latest one because addSource moves a place to the front each time it
  // is saved.
  const source = note.sources.find((place) => episodeId && place.episodeId === episodeId) ?? note.sources[0];
  const { title } = materialOf(context, source);
  return {
    episodeId: source?.episodeId ?? null,
    episodeName: source?.episodeId ? title : null,
    episodeStartTime: source?.startTime ?? null,
    documentId: source?.documentId ?? null,
    documentSectionId: source?.documentSectionId ?? null,
    documentTitle: source?.documentId ? title : null,
    sourceTitle: title,
  };
}

/** The learned word between double braces, as stored sentences mark it. */
export function marked(sentence: string, word: string) {
  // Characters with a special meaning in patterns get a backslash, so that a dot in the key
  // matches only a dot.
  const literal = wordKey(word).replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");
  // Without the "g" flag only the first match is marked, and "$&" puts back the sentence's own
  // spelling: with the key "run", "Run, then run" becomes "{{Run}}, then run". If nothing matches,
  // the sentence comes back unmarked.
  return sentence.replace(new RegExp(`\\b${literal}\\b`, "i"), "{{$&}}");
}

export function wordReply(context: LearnerContext, note: SavedWord, episodeId?: string) {
  const { sources: _sources, examples, dictionaryEntryId, partOfSpeech, ...fields } = note;
  const place = placeFields(context, note, episodeId);
  const source = note.sources.find((candidate) => candidate.episodeId === place.episodeId);
  // An example from the episode of the reply is preferred; failing that it is the first one, which
  // is the newest because saveWord adds at the front.
  const example = examples.find(({ sourceId }) => source && sourceId === source.id) ?? examples[0];
  // The corpus is kept out of the reply. The empty object lets the destructuring work without an
  // entry, and the check for "id" below then tells the two cases apart.
  const { corpus: _, ...entry } =
    (dictionaryEntryId && findEntry(context, dictionaryEntryId, ownLanguage(context))) || {};
  return {
    ...fields,
    ...place,
    pos: partOfSpeech,
    definition: null,
    audioUrl: null,
    sourceSentence: example ? marked(example.sentence, note.word) : null,
    dictionaryEntry: "id" in entry ? { ...entry, phonetic: entry.phonetic ?? entry.phoneticUk } : null,
  };
}

export const sentenceReply = (
  context: LearnerContext,
  { sources, ...fields }: SavedSentence,
  episodeId?: string,
) => ({
  ...fields,
  ...placeFields(context, { sources, ...fields }, episodeId),
  explanation: null,
  pronunciation: null,
  audioUrl: null,
});

export function sourceReply(context: LearnerContext, source: NoteSource) {
  const { startTime, endTime, text, ...place } = source;
  // The session is tested first, so a source that has one is "zav" whatever else it names;
  // "context" is left for a source with none of the three ids.
  return {
    ...place,
    sourceType: place.zavSessionId ? "zav" : place.episodeId || place.documentId ? "material" : "context",
    sourceTitle: materialOf(context, source).title,
    sourceText: text,
    sourceStartTime: startTime ?? null,
    sourceEndTime: endTime ?? null,
  };
}

export function exampleReply(context: LearnerContext, { word, sources }: SavedWord, example: NoteExample) {
  const source = sources.find(({ id }) => id === example.sourceId);
  const { document, title } = materialOf(context, source);
  const { partOfSpeech, sentence, ...fields } = example;
  return {
    ...fields,
    sentence: marked(sentence, word),
    pos: partOfSpeech,
    title,
    episodeId: source?.episodeId ?? null,
    startTime: source?.startTime ?? null,
    endTime: source?.endTime ?? null,
    documentId: source?.documentId ?? null,
    documentFormat: document?.format ?? null,
    documentSectionId: source?.documentSectionId ?? null,
    ebookLocator: source?.ebookLocator ?? null,
    zavSessionId: source?.zavSessionId ?? null,
    chatMessageId: source?.chatMessageId ?? null,
  };
}

/**
 * Goes through the list of statuses, not the notes, so a status that no note has still appears
 * with a total of 0.
 */
export const statusCounts = (notes: Pick<SavedWord, "learningStatus">[]) =>
  learningStatuses.map((learningStatus) => ({
    learningStatus,
    total: notes.filter((note) => note.learningStatus === learningStatus).length,
  }));
