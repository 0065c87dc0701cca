import {
  buildPhraseHighlightIndex,
  findPhraseHighlightMatches,
  splitTextIntoWords,
} from "@/model/phrase-matching";
import { splitSentenceSpans } from "@/model/sentence-spans";
import type { Passage } from "./onboarding-progress";

/** A word, a phrase or what stands between them; the offsets are those within the sentence. */
export type PassagePiece = { text: string; start: number; end: number; isPhrase: boolean };
export type PassageSentence = {
  text: string;
  start: number;
  /** The text between the sentence before and this one. */
  gap: string;
  pieces: PassagePiece[];
};

const hasLetter = (text: string) => /[a-z]/i.test(text);
/** Only words and phrases have a meaning to look up. */
export const isWordPiece = ({ text }: PassagePiece) => hasLetter(text);

export function passageSentences({ text, phrases }: Pick<Passage, "text" | "phrases">): PassageSentence[] {
  const index = buildPhraseHighlightIndex(new Map(phrases.map((phrase) => [phrase, "new"])));
  let cursor = 0;
  return splitSentenceSpans(text).map((span) => {
    const gap = text.slice(cursor, span.startOffset);
    cursor = span.endOffset;
    return { text: span.text, start: span.startOffset, gap, pieces: piecesOf(span.text, index) };
  });
}

function piecesOf(sentence: string, index: ReturnType<typeof buildPhraseHighlightIndex>) {
  const parts = splitTextIntoWords(sentence);
  const ends = new Map(
    findPhraseHighlightMatches(parts, index).map((match) => [match.startPartIndex, match.endPartIndex]),
  );
  const pieces: PassagePiece[] = [];
  for (let at = 0, start = 0; at < parts.length; ) {
    const last = ends.get(at);
    const text = parts.slice(at, (last ?? at) + 1).join("");
    pieces.push({ text, start, end: start + text.length, isPhrase: last !== undefined });
    at = (last ?? at) + 1;
    start += text.length;
  }
  return pieces;
}

/** The server takes no longer list. */
const mostWords = 200;

/** What to ask the server about: each word of the text once, then its phrases. */
export const passageWords = ({ text, phrases }: Pick<Passage, "text" | "phrases">) =>
  [
    ...new Set([...splitTextIntoWords(text), ...phrases].filter(hasLetter).map((word) => word.toLowerCase())),
  ].slice(0, mostWords);
