/*
 * Works in the learner's own records: looks up and saves words and sentences, lists and answers
 * reviews, sums up a week and searches earlier conversations. Words and sentences are mostly
 * handled as one list from allNotes and told apart by whether a note has a "word" field. Changes
 * go through saveWord, saveSentence and submitReview, while the other tools only put replies
 * together. The context names the conversation and the reply, which are stored with each new note
 * as its origin.
 */
import { randomUUID } from "node:crypto";
import { zavReferenceSource } from "../../src/assistant/records/references";
import type { ZavGetLearningOverviewOutput } from "../../src/assistant/records/tool-learning";
import type {
  ZavGetReviewQueueOutput,
  ZavSaveSentenceOutput,
  ZavSaveVocabularyOutput,
  ZavSearchLearningRecordsOutput,
  ZavSearchPastConversationsOutput,
  ZavSubmitReviewResultOutput,
} from "../../src/assistant/records/tool-notes";
import type { FsrsRating } from "../../src/study/review-contract";
import { wordKey } from "../dictionary/dictionary";
import type { Conversation } from "../records/conversations";
import type { NoteSource, SavedSentence, SavedWord } from "../records/notes";
import type { AiContext } from "../rules/ai-work";
import { conversationsOf, textOf } from "../rules/conversations";
import { lookUp } from "../rules/dictionary-entries";
import { findDocument, findEpisode } from "../rules/material-replies";
import { statusCounts } from "../rules/note-replies";
import { findSavedWord, notesOf, saveSentence, saveWord } from "../rules/notes";
import { ownLanguage } from "../rules/own-language";
import { preferencesOf } from "../rules/own-preferences";
import { submitReview } from "../rules/review-answers";
import { cardOfNote, dueNotes, reviewOf } from "../rules/review-cards";
import { ZavProblem } from "./problem";
import { toolMaterial } from "./sources";

/** Who asks, and the reply that the call belongs to. */
export type ToolContext = AiContext & { conversation: Conversation; replyId: string };

type Note = SavedWord | SavedSentence;

const day = 86_400_000;
const kindOf = (note: Note) => ("word" in note ? ("vocabulary" as const) : ("sentence" as const));
const textOfNote = (note: Note) => ("word" in note ? note.word : note.text);
/**
 * The groups of notes are joined into a new array, so callers may sort it in place without
 * reordering the stored notes.
 */
const allNotes = (context: ToolContext): Note[] => Object.values(notesOf(context)).flat();

/**
 * The type is taken from what lookUp returns, so it follows when the entries there change.
 */
type Entry = NonNullable<ReturnType<typeof lookUp>["exact"]>;

/** A card shows a line or two of an entry, and the conversation keeps it for ever. */
const shortEntry = (entry: Entry) => ({
  word: entry.word,
  pos: entry.pos,
  cefrLevel: entry.cefrLevel,
  tag: entry.tag,
  phonetic: entry.phoneticUk,
  translation: entry.translation,
  definition: entry.definition.split("\n").slice(0, 3).join("\n"),
  ...("provenance" in entry && { provenance: entry.provenance }),
});

/**
 * An episode id takes precedence over a document id. A material that can't be found still gets a
 * reply: it is marked as not available, has no href, and is titled with the episode name kept in
 * the source, or null.
 */
function sourceReply(context: ToolContext, source: NoteSource) {
  const { episodeId, documentId } = source;
  const reference = episodeId
    ? { type: "episode" as const, id: episodeId }
    : { type: "document" as const, id: documentId ?? "" };
  const found = episodeId ? findEpisode(context, episodeId) : findDocument(context, documentId ?? "");
  const material = found && toolMaterial(found);
  return {
    ref: zavReferenceSource(reference),
    title: material?.title ?? source.episodeName ?? null,
    available: material !== undefined,
    href: material?.href ?? null,
  };
}

/**
 * Answers are stored by card and not by note, so the note's card key has to be worked out first.
 */
const reviewCount = (context: ToolContext, note: Note) => {
  const { key } = cardOfNote(context, note);
  return reviewOf(context).answers.filter(({ card }) => card === key).length;
};

const countsOf = (notes: Note[]) => {
  const vocabulary = notes.filter((note) => "word" in note).length;
  return { vocabulary, sentences: notes.length - vocabulary, total: notes.length };
};

/** Tools that work in the learner's own records. */
export const noteTools = {
  lookupDictionary(context: ToolContext, { query }: { query: string }) {
    const { exact, lemma } = lookUp(context, query, ownLanguage(context));
    // Either result may be missing; && hands the missing value on instead of passing it to
    // shortEntry.
    return {
      query,
      exact: exact && shortEntry(exact),
      lemma: lemma && { lemma: lemma.entry.word, entry: shortEntry(lemma.entry) },
    };
  },

  saveVocabulary(
    context: ToolContext,
    { words }: { scope: "words"; words: string[] },
  ): ZavSaveVocabularyOutput {
    const source = { zavSource: { sessionId: context.conversation.id, messageId: context.replyId } };
    // Words are handled one after the other, and each is checked against the saved words only
    // after those before it have been dealt with. One that is already saved is answered with its
    // id, without a lookup or a second save.
    return {
      items: words.map((word) => {
        const known = findSavedWord(context, word);
        if (known) return { word, status: "alreadySaved", vocabularyId: known.id };
        const { exact, lemma } = lookUp(context, word, ownLanguage(context));
        // Without an exact entry the lemma's entry lends its id, translation and part of speech,
        // but the note keeps the form that was asked for. If "running" is found only through
        // "run", it is saved as "running" with the translation of "run".
        const entry = exact ?? lemma?.entry;
        if (!entry) return { word, status: "notFound" };
        const { id: dictionaryEntryId, translation, pos: partOfSpeech } = entry;
        const fields = { dictionaryEntryId, translation, partOfSpeech, learningStatus: "new" as const };
        return { word, status: "saved", vocabularyId: saveWord(context, { word, ...fields, source }).id };
      }),
    };
  },

  saveSentence(
    context: ToolContext,
    { sentences }: { sentences: { text: string }[] },
  ): ZavSaveSentenceOutput {
    const zavSource = { sessionId: context.conversation.id, messageId: context.replyId };
    return {
      items: sentences.map(({ text }) => {
        // This has to be asked before saving, since afterwards the text would be found in any
        // case. The comparison is exact, so a different capital or full stop makes a new sentence.
        // saveSentence is called either way, because the reply needs the id.
        const isKnown = notesOf(context).sentences.some((sentence) => sentence.text === text);
        const fields = { language: "en", learningStatus: "new" as const };
        const { id } = saveSentence(context, { text, ...fields, zavSource });
        const status = isKnown ? "alreadySaved" : "saved";
        return { text, status, userSentenceId: id, sourceStatus: "none" };
      }),
    };
  },

  searchLearningRecords(
    context: ToolContext,
    { query = "", limit = 10 }: { query?: string; limit?: number },
  ): ZavSearchLearningRecordsOutput {
    // Without a query the search text is empty, which matches every note, so the newest notes are
    // listed. Only the learner's text is searched, not its translation.
    const found = allNotes(context)
      .filter((note) => textOfNote(note).toLowerCase().includes(query.toLowerCase()))
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    // Sources that name neither an episode nor a document, such as a conversation with the
    // assistant, are left out of the reply. The total counts the matches before the limit.
    return {
      items: found.slice(0, limit).map((note) => ({
        id: note.id,
        kind: kindOf(note),
        text: textOfNote(note),
        translation: note.translation,
        language: note.language,
        learningStatus: note.learningStatus,
        createdAt: note.createdAt,
        sources: note.sources
          .filter(({ episodeId, documentId }) => episodeId || documentId)
          .map((source) => sourceReply(context, source)),
        sourcesTruncated: false,
      })),
      total: found.length,
      page: 1,
      limit,
    };
  },

  getReviewQueue(context: ToolContext, { limit = 5 }: { limit?: number }): ZavGetReviewQueueOutput {
    // Notes without a review date are dropped, and the copy with nextReviewAt tells the type
    // checker that the date is there from here on. A note due exactly now is included, and the
    // longest overdue comes first.
    const due = allNotes(context)
      .flatMap((note) => (note.nextReviewAt ? { ...note, nextReviewAt: note.nextReviewAt } : []))
      .filter(({ nextReviewAt }) => Date.parse(nextReviewAt) <= context.now())
      .sort((a, b) => a.nextReviewAt.localeCompare(b.nextReviewAt));
    // dueCount covers all that is due, not just the notes shown: with 8 due and a limit of 5, five
    // are listed, dueCount is 8 and hasMore is true.
    return {
      items: due.slice(0, limit).map((note) => ({
        id: note.id,
        itemType: kindOf(note),
        text: textOfNote(note),
        translation: note.translation,
        learningStatus: note.learningStatus,
        nextReviewAt: note.nextReviewAt,
        reviewCount: reviewCount(context, note),
      })),
      hasMore: due.length > limit,
      dueCount: due.length,
    };
  },

  /** The rating is the learner's own; nothing else may answer a card. */
  submitReviewResult(
    context: ToolContext,
    { word, rating }: { word: string; rating: FsrsRating },
  ): ZavSubmitReviewResultOutput {
    // Both sides go through wordKey, so the comparison is between keys and not raw spellings. The
    // first match counts, whether it is a word or a sentence.
    const note = allNotes(context).find((each) => wordKey(textOfNote(each)) === wordKey(word));
    if (!note) throw new ZavProblem(`笔记里没有“${word}”。`, `“${word}” is not among your notes.`);
    const { itemType, schedule } = cardOfNote(context, note);
    // The schedule version just read from the card goes along with the answer, so the rating is
    // tied to the state of the card that it was given for.
    const answer = { id: note.id, itemType, rating, expectedScheduleVersion: schedule.version };
    // Read before the review is submitted, because the answer can change the learning status. Only
    // a mastered note is sent as relearning.
    const relearn = note.learningStatus === "mastered";
    // The preferences are added to the context for the review. Each call gets a fresh request id,
    // so two calls count as two separate requests.
    const { learningStatus, nextReviewAt } = submitReview(
      { ...context, preferences: preferencesOf(context) },
      { ...answer, relearn, requestId: randomUUID() },
    );
    // The count is taken after the submission, so it is worked out from the answers as they stand
    // then.
    return {
      status: "success",
      id: note.id,
      itemType,
      text: textOfNote(note),
      learningStatus,
      reviewCount: reviewCount(context, note),
      nextReviewAt: new Date(nextReviewAt).toISOString(),
    };
  },

  getLearningOverview(context: ToolContext, _: { range: "7d" }): ZavGetLearningOverviewOutput {
    const now = context.now();
    const at = (time: number) => new Date(time).toISOString();
    const notes = allNotes(context);
    // The window is seven times 24 hours back from now, not seven calendar days, and a moment
    // exactly on its edge is outside. The same test serves for activity and for added notes.
    const since = (moment: string) => Date.parse(moment) > now - 7 * day;
    const activity = (context.world.activity[context.user.id] ?? []).filter((each) => since(each.activityAt));
    const sum = (figure: "listeningSeconds" | "readingWords") =>
      activity.reduce((total, each) => total + each[figure], 0);
    // Notes due now are taken out of those due within a day, so that none is counted twice: with 4
    // due now and 7 by this time tomorrow, dueSoon is 3. The test is by object identity, so
    // dueNotes must return the same note objects in both calls.
    const due = dueNotes(context, now);
    const { words, sentences } = notesOf(context);
    return {
      range: "7d",
      timeZone: preferencesOf(context).reviewTimeZone,
      from: at(now - 7 * day),
      to: at(now),
      asOf: at(now),
      period: {
        added: countsOf(notes.filter(({ createdAt }) => since(createdAt))),
        listeningSeconds: sum("listeningSeconds"),
        readingWords: sum("readingWords"),
      },
      current: {
        saved: countsOf(notes),
        vocabularyStatusCounts: statusCounts(words),
        sentenceStatusCounts: statusCounts(sentences),
        due: countsOf(due),
        dueSoon: countsOf(dueNotes(context, now + day).filter((note) => !due.includes(note))),
      },
      consumptionBasis: "utc-days",
      href: "/learning-progress",
    };
  },

  searchPastConversations(
    context: ToolContext,
    { query, limit = 5 }: { query: string; limit?: number },
  ): ZavSearchPastConversationsOutput {
    // The current conversation is left out, since it could match on the very question that led to
    // this search.
    const found = conversationsOf(context)
      .filter(({ id }) => id !== context.conversation.id)
      .flatMap(({ id, title, messages }) => {
        // The first message that matches stands for its conversation, so a conversation appears at
        // most once. System messages are passed over.
        const message = messages.find(
          (each) => each.role !== "system" && textOf(each).toLowerCase().includes(query.toLowerCase()),
        );
        // The role is tested again for the type checker: find has already skipped system messages,
        // but its result type does not show that.
        if (!message || message.role === "system") return [];
        return {
          sessionId: id,
          messageId: message.id,
          title: title ?? "Zav",
          role: message.role,
          excerpt: textOf(message).slice(0, 200),
          createdAt: message.createdAt,
          href: `/zav/${id}`,
        };
      });
    // Hits are counted in conversations: with seven that match and a limit of 5, five are returned
    // and hasMore is true.
    return { query, items: found.slice(0, limit), page: 1, hasMore: found.length > limit };
  },
};
