/*
 * Decides the underline colour for each part of a subtitle line. The learner's words, the wordbook
 * and the detected phrases are first gathered into one index, which serves every line. Each line
 * is then split and matched against it, and the colours are worked out last from those matches and
 * the display settings. Switching a mark on or off therefore needs only the last step again.
 */
import type { LearningStatus } from "@/model/learning-status";
import {
  buildLearnedPhraseKeys,
  buildPhraseHighlightIndex,
  type DetectedPhrase,
  findPhraseRenderMatches,
  groupDetectedPhrasesBySentence,
  splitTextIntoWords,
} from "@/model/phrase-matching";
import type { SubtitleCue } from "@/model/subtitles";
import type { SyncedClientSettings } from "@/preferences/client-settings-record";
import { subtitleParts, wordKey } from "./subtitle-words";

export type SubtitleHighlights = SyncedClientSettings["subtitleHighlights"];
export type SubtitleLearningIndex = ReturnType<typeof buildSubtitleLearningIndex>;

/** What the learner knows, ready to be found in a line. */
export function buildSubtitleLearningIndex(
  vocabulary: readonly { word: string; learningStatus: LearningStatus }[],
  wordbookWords: readonly { normalizedWord: string }[],
  phrases: readonly DetectedPhrase[],
) {
  // Keys are in lower case, and if two notes differ only in case the later one wins. The phrase
  // lookups take these keys as they are, while single words are keyed again with wordKey, which is
  // also used for the parts of a line.
  const levels = new Map(vocabulary.map((note) => [note.word.toLowerCase(), note.learningStatus]));
  return {
    wordLevels: new Map([...levels].map(([word, level]) => [wordKey(word), level])) as ReadonlyMap<
      string,
      LearningStatus
    >,
    wordbookWords: new Set(wordbookWords.map(({ normalizedWord }) => normalizedWord)) as ReadonlySet<string>,
    phraseIndex: buildPhraseHighlightIndex(levels),
    learnedPhraseKeys: buildLearnedPhraseKeys(levels),
    detectedBySentence: groupDetectedPhrasesBySentence(phrases),
  };
}

/**
 * A status without an entry here, such as mastered, gets no underline.
 */
const learningColors: Partial<Record<LearningStatus, string>> = { new: "#d97706", learning: "#eab308" };
const phraseCandidateColor = "#4d7c0f";
const wordbookCandidateColor = "#ea580c";

/** A line in parts, with the phrases in it. */
export const findSubtitlePhrases = (cue: SubtitleCue, index: SubtitleLearningIndex) => ({
  parts: subtitleParts(cue.text),
  matches: findPhraseRenderMatches({
    detectedPhrases: index.detectedBySentence.get(cue.text),
    parts: splitTextIntoWords(cue.text),
    phraseIndex: index.phraseIndex,
    subtitle: { text: cue.text, startTime: (cue.startMs ?? 0) / 1000, endTime: (cue.endMs ?? 0) / 1000 },
    learnedPhraseKeys: index.learnedPhraseKeys,
  }),
});

export type SubtitlePhrases = ReturnType<typeof findSubtitlePhrases>;

/** The colour under each part of a line. A phrase whose mark is switched off still keeps others off its words. */
export function underlineColors(
  { parts, matches }: SubtitlePhrases,
  { wordLevels, wordbookWords }: SubtitleLearningIndex,
  shown: SubtitleHighlights,
) {
  return parts.map(({ text, start, end }) => {
    // Ends are exclusive. For a phrase from 15 to 23, the space at 20 to 21 lies inside and is
    // underlined too, but a part that starts at 23 does not.
    const phrase = matches.find(({ clickTarget }) => clickTarget.start < end && start < clickTarget.end);
    // This returns even when the status has no colour, so the words of such a phrase do not fall
    // back to their own marks.
    if (phrase?.learningStatus && shown.learningPhrase) return learningColors[phrase.learningStatus];
    if (phrase && !phrase.learningStatus && shown.phraseCandidate) return phraseCandidateColor;
    // Reached without a phrase, or when the phrase's kind is switched off; the word then counts by
    // itself.
    const word = wordKey(text);
    const level = wordLevels.get(word);
    // A word with any saved status never shows as a wordbook word, not even when learningWord is
    // off.
    if (level) return shown.learningWord ? learningColors[level] : undefined;
    return shown.wordbookCandidate && wordbookWords.has(word) ? wordbookCandidateColor : undefined;
  });
}
