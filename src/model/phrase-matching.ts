import { normalizePhraseKey } from "@/model/phrase-key";

/**
 * Finds the learner's phrases, and those that the server detected, in one line of text. Offsets count UTF-16 units
 * and words are made of ASCII letters only: both are shared with the server's phrase records.
 */

export type PhraseIndexEntry = { phrase: string; tokens: string[]; learningStatus: PhraseLearningStatus };
type PhraseLearningStatus = "new" | "learning";

/** From the first token to the entries that begin with it, those with most tokens first. */
export type PhraseHighlightIndex = ReadonlyMap<string, readonly PhraseIndexEntry[]>;

/** Times in seconds. */
export type SubtitleLine = { text: string; startTime: number; endTime: number };

export type DetectedPhrase = {
  id: string;
  sentence: string;
  subtitleStartTime: number;
  subtitleEndTime: number;
  start: number;
  end: number;
  text: string;
};

/** What a marked phrase stands for when the learner acts on it. */
export type PhraseClickTarget = {
  cacheIdentity: string;
  /** "extracted": the server detected this very occurrence; "saved": found by the learner's vocabulary alone. */
  source: "extracted" | "saved";
  subtitleStartTime: number;
  subtitleEndTime: number;
  sentence: string;
  start: number;
  end: number;
  text: string;
};

/** Both part indexes are inclusive. */
export type PhraseHighlightMatch = {
  startPartIndex: number;
  endPartIndex: number;
  phrase: string;
  learningStatus?: PhraseLearningStatus;
  clickTarget?: PhraseClickTarget;
};
type PhraseRenderMatch = PhraseHighlightMatch & { clickTarget: PhraseClickTarget };

/** Subtitle times travel through formats of different precision. */
const sameLineToleranceSeconds = 0.25;

/** Runs of white space, of punctuation and of word characters; joined they give the text back. */
export const splitTextIntoWords = (text: string): string[] => text.match(/\s+|[\w'-]+|[^\w\s'-]+/g) ?? [];

export const isPunctuation = (part: string) => /^[^\w\s'-]+$/.test(part);
const isWhitespace = (part: string) => /^\s+$/.test(part);

export const buildLearnedPhraseKeys = (statuses: ReadonlyMap<string, unknown> | undefined) =>
  new Set(Array.from(statuses?.keys() ?? [], normalizePhraseKey));

export function groupDetectedPhrasesBySentence(phrases: readonly DetectedPhrase[] | undefined) {
  const bySentence = new Map<string, DetectedPhrase[]>();
  for (const phrase of phrases ?? []) addTo(bySentence, phrase.sentence, phrase);
  return bySentence;
}

export function buildPhraseHighlightIndex(
  statuses: ReadonlyMap<string, string> | undefined,
): PhraseHighlightIndex {
  const index = new Map<string, PhraseIndexEntry[]>();
  for (const [text, status] of statuses ?? []) {
    if (status !== "new" && status !== "learning") continue;
    const phrase = normalizePhraseKey(text);
    if (!phrase.includes(" ") || splitTextIntoWords(phrase).some(isPunctuation)) continue;
    // Lines have it in either form, and "’" is a part of its own.
    for (const form of new Set([phrase, phrase.replaceAll("'", "’")])) {
      const tokens = splitTextIntoWords(form).filter((part) => !isWhitespace(part));
      addTo(index, tokens[0] ?? "", { phrase, tokens, learningStatus: status });
    }
  }
  for (const entries of index.values()) entries.sort((a, b) => b.tokens.length - a.tokens.length);
  return index;
}

/** The index of the part that ends the phrase when its words, parted by white space alone, begin at `from`. */
export function matchPhraseCandidate(parts: readonly string[], from: number, entry: PhraseIndexEntry) {
  let matched = 0;
  for (let index = from; index < parts.length; index++) {
    const part = parts[index] ?? "";
    if (isWhitespace(part)) continue;
    if (part.toLowerCase() !== entry.tokens[matched]) return undefined;
    matched++;
    if (matched === entry.tokens.length) return index;
  }
  return undefined;
}

/** Every phrase of the index at every place, overlapping ones included. */
export function findPhraseHighlightCandidates(
  parts: readonly string[],
  index: PhraseHighlightIndex | undefined,
): PhraseHighlightMatch[] {
  return parts.flatMap((part, startPartIndex) =>
    (index?.get(part.toLowerCase()) ?? []).flatMap((entry) => {
      const endPartIndex = matchPhraseCandidate(parts, startPartIndex, entry);
      if (endPartIndex === undefined) return [];
      return { startPartIndex, endPartIndex, phrase: entry.phrase, learningStatus: entry.learningStatus };
    }),
  );
}

export const phraseMatchesOverlap = (a: PhraseHighlightMatch, b: PhraseHighlightMatch) =>
  a.startPartIndex <= b.endPartIndex && b.startPartIndex <= a.endPartIndex;

/** Takes matches in the given order as long as they share no word, and returns them in text order. */
function takeWithoutOverlap<Match extends PhraseHighlightMatch>(matches: readonly Match[]) {
  const accepted: Match[] = [];
  for (const match of matches) {
    if (!accepted.some((other) => phraseMatchesOverlap(match, other))) accepted.push(match);
  }
  return accepted.sort((a, b) => a.startPartIndex - b.startPartIndex);
}

/** The learner's phrases in the parts of a text, the longest (counted in parts) first. */
export function findPhraseHighlightMatches(
  parts: readonly string[],
  index: PhraseHighlightIndex | undefined,
): PhraseHighlightMatch[] {
  const span = (match: PhraseHighlightMatch) => match.endPartIndex - match.startPartIndex;
  const candidates = findPhraseHighlightCandidates(parts, index);
  return takeWithoutOverlap(
    candidates.sort((a, b) => span(b) - span(a) || a.startPartIndex - b.startPartIndex),
  );
}

export const extractedPhraseTarget = (phrase: DetectedPhrase): PhraseClickTarget => ({
  cacheIdentity: phrase.id,
  source: "extracted",
  subtitleStartTime: phrase.subtitleStartTime,
  subtitleEndTime: phrase.subtitleEndTime,
  sentence: phrase.sentence,
  start: phrase.start,
  end: phrase.end,
  text: phrase.text,
});

export function savedPhraseTarget({
  start,
  end,
  subtitle,
}: {
  start: number;
  end: number;
  subtitle: SubtitleLine;
}): PhraseClickTarget {
  const text = subtitle.text.slice(start, end);
  return {
    cacheIdentity: JSON.stringify([
      subtitle.startTime,
      subtitle.endTime,
      subtitle.text,
      start,
      end,
      normalizePhraseKey(text),
    ]),
    source: "saved",
    subtitleStartTime: subtitle.startTime,
    subtitleEndTime: subtitle.endTime,
    sentence: subtitle.text,
    start,
    end,
    text,
  };
}

/** The phrases to mark in a subtitle line: the learner's own, and detected ones that are not saved yet. */
export function findPhraseRenderMatches({
  detectedPhrases,
  parts,
  phraseIndex,
  subtitle,
  learnedPhraseKeys,
}: {
  detectedPhrases: readonly DetectedPhrase[] | undefined;
  parts: readonly string[];
  phraseIndex: PhraseHighlightIndex | undefined;
  subtitle: SubtitleLine;
  learnedPhraseKeys: ReadonlySet<string>;
}): PhraseRenderMatch[] {
  const detected = (detectedPhrases ?? []).filter((phrase) => belongsToLine(phrase, subtitle));
  const candidates = findPhraseHighlightCandidates(parts, phraseIndex);
  if (detected.length === 0 && candidates.length === 0) return [];

  const starts: number[] = [];
  const ends: number[] = [];
  for (const part of parts) {
    const start = ends.at(-1) ?? 0;
    starts.push(start);
    ends.push(start + part.length);
  }

  const saved = candidates.map((candidate) => {
    const start = starts[candidate.startPartIndex] as number;
    const end = ends[candidate.endPartIndex] as number;
    const occurrence = detected.find((phrase) => phrase.start === start && phrase.end === end);
    const clickTarget = occurrence
      ? extractedPhraseTarget(occurrence)
      : savedPhraseTarget({ start, end, subtitle });
    return { ...candidate, clickTarget };
  });
  const offered = detected.flatMap((phrase) => {
    const startPartIndex = starts.indexOf(phrase.start);
    const endPartIndex = ends.indexOf(phrase.end);
    const isWhole = startPartIndex >= 0 && endPartIndex >= startPartIndex;
    if (!isWhole || learnedPhraseKeys.has(normalizePhraseKey(phrase.text))) return [];
    return { startPartIndex, endPartIndex, phrase: phrase.text, clickTarget: extractedPhraseTarget(phrase) };
  });
  return takeWithoutOverlap([...saved, ...offered].sort(byPreference));
}

const belongsToLine = (phrase: DetectedPhrase, line: SubtitleLine) =>
  phrase.sentence === line.text &&
  Math.abs(phrase.subtitleStartTime - line.startTime) <= sameLineToleranceSeconds &&
  Math.abs(phrase.subtitleEndTime - line.endTime) <= sameLineToleranceSeconds &&
  line.text.slice(phrase.start, phrase.end) === phrase.text;

function byPreference(a: PhraseRenderMatch, b: PhraseRenderMatch) {
  const length = ({ clickTarget }: PhraseRenderMatch) => clickTarget.end - clickTarget.start;
  const isSavedOnly = ({ clickTarget }: PhraseRenderMatch) => Number(clickTarget.source === "saved");
  const isUnlearned = ({ learningStatus }: PhraseRenderMatch) => Number(learningStatus === undefined);
  return length(b) - length(a) || isSavedOnly(a) - isSavedOnly(b) || isUnlearned(a) - isUnlearned(b);
}

function addTo<Value>(lists: Map<string, Value[]>, key: string, value: Value) {
  const list = lists.get(key);
  if (list) list.push(value);
  else lists.set(key, [value]);
}
