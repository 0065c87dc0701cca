import { indexSubtitleCues } from "@/model/cue-index";
import { normalizePhraseKey } from "@/model/phrase-key";
import { asList, asRecord, asString, listFrom } from "@/model/record-fields";
import type { SubtitleCue } from "@/model/subtitles";
import type { PlaybackCue } from "./playback-record";

/** What the learner saved from one episode. */
export type PlaybackNotes = {
  savedWords: { word: string; pattern: RegExp }[];
  /** Ids of saved sentences by their normalised text. */
  savedSentences: Map<string, string>;
};

const normalized = (text: unknown) => (typeof text === "string" ? normalizePhraseKey(text) : "");

/** Finds the word as a whole, whatever signs it holds. */
const wholeWord = (word: string) =>
  new RegExp(`(?<![\\p{L}\\p{N}])${word.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&")}(?![\\p{L}\\p{N}])`, "iu");

export function playbackNotesFrom(vocabulary: unknown, sentences: unknown): PlaybackNotes {
  const savedSentences = new Map<string, string>();
  for (const { id, text } of asList(sentences).map(asRecord)) {
    const key = normalized(text);
    if (key && asString(id) && !savedSentences.has(key)) savedSentences.set(key, String(id));
  }
  const words = listFrom(vocabulary).flatMap(
    (note) => asString(asRecord(note).word)?.trim().toLowerCase() ?? [],
  );
  return { savedWords: words.map((word) => ({ word, pattern: wholeWord(word) })), savedSentences };
}

/** What the server has just answered shows before the notes are read again. */
export const markSentence = (
  notes: PlaybackNotes | undefined,
  { id, text }: { id: unknown; text: string },
): PlaybackNotes | undefined =>
  notes && asString(id)
    ? { ...notes, savedSentences: new Map([...notes.savedSentences, [normalized(text), String(id)]]) }
    : notes;

export const unmarkSentence = (notes: PlaybackNotes | undefined, id: string): PlaybackNotes | undefined =>
  notes && {
    ...notes,
    savedSentences: new Map([...notes.savedSentences].filter(([, sentenceId]) => sentenceId !== id)),
  };

/**
 * The translation that shows longest together with a line: tracks that were timed apart from each other differ by
 * moments. Where none does, it is the last one before the line, or else that of the same place in the list.
 */
function findTranslation(translation: readonly SubtitleCue[]) {
  const playingAt = indexSubtitleCues(translation);
  return ({ startMs, endMs }: SubtitleCue, position: number) => {
    if (startMs === null) return translation[position];
    const playing = playingAt(startMs);
    let found = translation[playing < 0 ? position : playing];
    if (endMs === null) return found;
    let longest = 0;
    for (let index = Math.max(0, playing); index < translation.length; index++) {
      const cue = translation[index] as SubtitleCue;
      if (cue.startMs === null || cue.startMs >= endMs) break;
      const together = Math.min(endMs, cue.endMs ?? endMs) - Math.max(startMs, cue.startMs);
      if (together > longest) [found, longest] = [cue, together];
    }
    return found;
  };
}

/** The lines with what the learner has saved of them. */
export const markCues = <Cue extends SubtitleCue>(cues: readonly Cue[], notes?: PlaybackNotes) =>
  cues.map((cue) => {
    const savedSentenceId = notes?.savedSentences.get(normalized(cue.text)) ?? null;
    // Fifty patterns for each line of a film would hold up a phone for a second.
    const lowerCase = cue.text.toLowerCase();
    return {
      ...cue,
      savedSentenceId,
      isSavedSentence: savedSentenceId !== null,
      savedWords: (notes?.savedWords ?? []).flatMap(({ word, pattern }) =>
        lowerCase.includes(word) && pattern.test(cue.text) ? word : [],
      ),
    };
  });

/** The lines of an episode with their translations and the learner's marks. */
export function mergePlaybackCues(
  source: readonly SubtitleCue[],
  translation: readonly SubtitleCue[],
  notes?: PlaybackNotes,
): PlaybackCue[] {
  const translationOf = findTranslation(translation);
  const translated = source.map((cue, position) => ({
    ...cue,
    translation: translationOf(cue, position)?.text ?? null,
  }));
  return markCues(translated, notes);
}
