import { normalizePhraseKey } from "@/model/phrase-key";
import {
  buildLearnedPhraseKeys,
  buildPhraseHighlightIndex,
  type DetectedPhrase,
  findPhraseRenderMatches,
  groupDetectedPhrasesBySentence,
  type SubtitleLine,
  splitTextIntoWords,
} from "@/model/phrase-matching";
import { subtitleParts, wordKey } from "./subtitle-words";

/** A word or phrase of an episode that the learner does not have yet. */
export type SummaryCandidate = {
  /** Tells the candidates of a list apart. */
  key: string;
  text: string;
  kind: "word" | "phrase";
  sentence: string;
  /** The start of its line, in seconds. */
  time: number;
  /** Without it the line could be found again, but not played by itself. */
  endTime?: number;
} & ({ source: "wordbook"; entryId: string } | { source: "extracted"; occurrenceId: string });

type CandidateSources = {
  subtitles: readonly SubtitleLine[];
  /** Of the learner's current wordbook. */
  words: readonly { normalizedWord: string; entryId: string }[];
  /** What the server found in the episode. */
  phrases: readonly DetectedPhrase[];
  /** All that the learner has saved, whatever they know of it. */
  wordLevels: ReadonlyMap<string, string>;
};

/** The words of the wordbook and the phrases that stand in the subtitles, each at its earliest line. */
export function collectSummaryCandidates({ subtitles, words, phrases, wordLevels }: CandidateSources) {
  const learnedKeys = buildLearnedPhraseKeys(wordLevels);
  const entryIds = new Map(
    words.map(({ normalizedWord, entryId }) => [normalizePhraseKey(normalizedWord), entryId]),
  );
  const phraseLevels = new Map<string, string>();
  for (const { normalizedWord } of words)
    if (/\s/.test(normalizedWord)) phraseLevels.set(normalizedWord, "new");
  // The learner's own phrases are found too, and keep others off their words.
  for (const [text, status] of wordLevels) phraseLevels.set(text, status);
  const phraseIndex = buildPhraseHighlightIndex(phraseLevels);
  const detectedBySentence = groupDetectedPhrasesBySentence(phrases);

  const candidates = new Map<string, SummaryCandidate>();
  const offer = (candidate: SummaryCandidate) => {
    const { key } = candidate;
    if (!learnedKeys.has(key) && !candidates.has(key)) candidates.set(key, candidate);
  };
  for (const subtitle of [...subtitles].sort((a, b) => a.startTime - b.startTime)) {
    const { text: sentence, startTime: time, endTime } = subtitle;
    const inLine = { sentence, time, endTime: endTime > time ? endTime : undefined };
    for (const { text, isWord } of subtitleParts(sentence)) {
      const key = wordKey(text);
      const entryId = isWord && entryIds.get(key);
      if (entryId) offer({ key, text, kind: "word", ...inLine, source: "wordbook", entryId });
    }
    const matches = findPhraseRenderMatches({
      detectedPhrases: detectedBySentence.get(sentence),
      parts: splitTextIntoWords(sentence),
      phraseIndex,
      subtitle,
      learnedPhraseKeys: learnedKeys,
    });
    for (const { phrase: text, clickTarget } of matches) {
      const found = { key: normalizePhraseKey(text), text, kind: "phrase" as const, ...inLine };
      const entryId = entryIds.get(found.key);
      if (entryId) offer({ ...found, source: "wordbook", entryId });
      else if (clickTarget.source === "extracted")
        offer({ ...found, source: "extracted", occurrenceId: clickTarget.cacheIdentity });
    }
  }
  return [...candidates.values()];
}

type MarkMastered = (ids: string[]) => Promise<{ updatedCount: number; skippedCount: number }>;

const chunkSize = 500;

/** Marks all of them, as many at once as the server takes. A part that fails does not keep the next from its turn. */
export async function masterSummaryCandidates(
  candidates: readonly SummaryCandidate[],
  markWordbookEntries: MarkMastered,
  markOccurrences: MarkMastered,
) {
  const result = { updatedCount: 0, skippedCount: 0, failed: [] as SummaryCandidate[] };
  for (const source of ["wordbook", "extracted"] as const) {
    const ofSource = candidates.filter((candidate) => candidate.source === source);
    for (let start = 0; start < ofSource.length; start += chunkSize) {
      const chunk = ofSource.slice(start, start + chunkSize);
      const ids = chunk.map((one) => (one.source === "wordbook" ? one.entryId : one.occurrenceId));
      try {
        const reply = await (source === "wordbook" ? markWordbookEntries : markOccurrences)(ids);
        result.updatedCount += reply.updatedCount;
        result.skippedCount += reply.skippedCount;
      } catch {
        result.failed.push(...chunk);
      }
    }
  }
  return result;
}
