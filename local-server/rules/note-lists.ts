/*
 * Narrows and orders a learner's saved words and sentences. One function drops the notes that fail
 * a filter, the other sorts by the first sort entry; neither changes the array that it is given,
 * so one can feed the other.
 */
import type { z } from "zod";
import type { SavedSentence, SavedWord } from "../records/notes";
import type { noteSort, sentenceFilters, wordFilters } from "./note-inputs";

const isPhrase = ({ word }: SavedWord) => /\s/.test(word);

type Filters = z.infer<typeof wordFilters> & z.infer<typeof sentenceFilters>;

export function filteredNotes<Note extends SavedWord | SavedSentence>(
  notes: Note[],
  { learningStatuses, reviewDue, episodeId, type, word, text }: Filters = {},
  now: number,
): Note[] {
  const search = (word ?? text ?? "").trim().toLowerCase();
  return notes.filter((note) => {
    const written = "word" in note ? note.word : note.text;
    // A note has to pass every line. A filter that is absent, or an empty status list, lets it
    // through. With a `type` set, sentences drop out, since only words can be phrases.
    return (
      (!learningStatuses?.length || learningStatuses.includes(note.learningStatus)) &&
      (!reviewDue || (note.nextReviewAt !== null && Date.parse(note.nextReviewAt) <= now)) &&
      (!episodeId || note.sources.some((source) => source.episodeId === episodeId)) &&
      (!type || ("word" in note && isPhrase(note) === (type === "phrase"))) &&
      (written.toLowerCase().includes(search) || (note.translation ?? "").includes(search))
    );
  });
}

/** By review time, those that are not scheduled come last. */
export function sortedNotes<Note extends SavedWord | SavedSentence>(
  notes: Note[],
  sort: z.infer<typeof noteSort>,
): Note[] {
  const { orderBy, order } = sort?.[0] ?? { orderBy: "createdAt", order: "desc" };
  const direction = order === "asc" ? 1 : -1;
  return [...notes].sort((a, b) => {
    const [first, second] = [a[orderBy], b[orderBy]];
    // Settled before the direction is applied, so a null stays last in ascending and descending
    // order alike.
    if (first === null || second === null) return Number(first === null) - Number(second === null);
    return direction * first.localeCompare(second);
  });
}
