import { splitTextIntoWords } from "../../src/model/phrase-matching";
import { baseForms, entryId, findUncommonWord, findWord, wordKey } from "./dictionary";
import type { DictionarySense, DictionaryWord, WordFormKind } from "./dictionary-file";
import { knownSentences } from "./parallel-texts";
import { findPhrase } from "./phrases";

export type ContextMeaning = { translation: string; partOfSpeech: string; entryId: string | null };

export const isChinese = (language: string) => /^(zh|chinese)/i.test(language);

/** The dictionary has Chinese alone, and not for every sense. */
export const senseTranslation = ({ chinese }: DictionarySense, targetLanguage: string) =>
  isChinese(targetLanguage) && chinese.length > 0 ? chinese.join("，") : null;

/** What a learner reads of a sense in a sentence: without a translation the gist of its English definition. */
const shortMeaning = (sense: DictionarySense, targetLanguage: string) =>
  senseTranslation(sense, targetLanguage) ??
  (sense.english.split(/[;(]/).find((part) => part.trim()) ?? sense.english).trim();

const determiners = /^(a|an|the|my|your|his|her|its|our|their|this|that|these|those|some|any|no|every|each)$/;
const beforeVerbs =
  /^(to|will|would|can|could|should|must|may|might|don't|didn't|i|you|we|they|he|she|who|let's|'ll)$/;
const beforeAdjectives = /^(very|so|too|quite|is|are|was|were|be|been|feel|felt|looks?|slightly|a)$/;

/** How likely a part of speech is at this place, by the words on both sides and the ending. */
function partOfSpeechScore(pos: string, kind: WordFormKind | undefined, before: string, after: string) {
  const isVerbForm = kind && /past|Participle|thirdPerson/.test(kind);
  if (/verb$/.test(pos) && pos !== "adverb") return (isVerbForm ? 2 : 0) + (beforeVerbs.test(before) ? 2 : 0);
  if (isVerbForm && kind !== "pastParticiple") return -1;
  if (pos === "noun") return (kind === "plural" ? 1.5 : 0) + (determiners.test(before) ? 1.5 : 0);
  if (pos !== "adjective") return 0;
  const beforeNoun = findWord(after)?.senses[0]?.pos === "noun";
  return (beforeAdjectives.test(before) ? 1 : 0) + (determiners.test(before) && beforeNoun ? 1.5 : 0);
}

const contentWords = (text: string) => new Set(text.toLowerCase().match(/[a-z]{4,}/g));

type Place = { before: string; after: string; sentence: string; translation: string | undefined };

/** Finds the sentence that the word stands in, its neighbours and, where the material has it, the translation. */
function placeOf(text: string, passage: string): Place {
  const key = wordKey(text);
  for (const { text: sentence, translation } of knownSentences(passage)) {
    const words = splitTextIntoWords(sentence)
      .filter((part) => /\w/.test(part))
      .map(wordKey);
    const index = words.indexOf(key);
    if (index >= 0)
      return { before: words[index - 1] ?? "", after: words[index + 1] ?? "", sentence, translation };
  }
  return { before: "", after: "", sentence: passage, translation: undefined };
}

function scoreSense(sense: DictionarySense, order: number, kind: WordFormKind | undefined, place: Place) {
  const around = contentWords(place.sentence);
  const described = contentWords([sense.english, ...sense.examples, ...sense.synonyms].join(" "));
  const shared = [...described].filter((word) => around.has(word)).length;
  // A translator has already chosen: the sense whose Chinese stands in the translated sentence is the one.
  const chosen = sense.chinese.some((word) => word.length > 1 && place.translation?.includes(word));
  return (
    partOfSpeechScore(sense.pos, kind, place.before, place.after) +
    0.4 * Math.min(3, shared) +
    (chosen ? 3 : 0) -
    0.3 * order
  );
}

/** What a word or phrase means in its sentence: the dictionary's sense that fits the words around it best. */
export function meaningInContext(
  text: string,
  passage: string,
  targetLanguage: string,
): ContextMeaning | null {
  const phrase = /\s/.test(text.trim()) ? findPhrase(text) : undefined;
  if (phrase?.senses[0]) {
    const [sense] = phrase.senses;
    return {
      translation: shortMeaning(sense, targetLanguage),
      partOfSpeech: sense.pos,
      entryId: entryId(phrase),
    };
  }
  if (/\s/.test(text.trim())) return wordByWord(text, passage, targetLanguage);

  const place = placeOf(text, passage);
  const exact = findWord(text);
  const candidates: { word: DictionaryWord; kind?: WordFormKind }[] = [
    ...(exact ? [{ word: exact }] : []),
    ...baseForms(text),
  ];
  const isName = /^[A-Z]/.test(text);
  const rare = candidates.length > 0 || isName ? undefined : findUncommonWord(text);
  if (rare) candidates.push({ word: rare });
  const [best] = candidates
    .flatMap(({ word, kind }) =>
      word.senses.map((sense, order) => ({ word, sense, score: scoreSense(sense, order, kind, place) })),
    )
    .sort((a, b) => b.score - a.score);
  if (!best) return isName ? properName(text, targetLanguage) : null;
  const { word, sense } = best;
  const usual = shortMeaning(sense, targetLanguage);
  const chosen =
    isChinese(targetLanguage) &&
    [...sense.chinese, ...word.chinese]
      .filter((candidate) => candidate.length > 1 && place.translation?.includes(candidate))
      .sort((a, b) => b.length - a.length)[0];
  return {
    translation: chosen || usual,
    partOfSpeech: sense.pos,
    entryId: word === rare ? null : entryId(word),
  };
}

const properName = (text: string, targetLanguage: string) => ({
  translation: isChinese(targetLanguage) ? `${text}（名字）` : `${text} (a name)`,
  partOfSpeech: "proper noun",
  entryId: null,
});

/** A passage that no phrase of the dictionary covers. */
function wordByWord(text: string, passage: string, targetLanguage: string): ContextMeaning | null {
  const meanings = splitTextIntoWords(text).flatMap((part) => {
    const meaning = /\w/.test(part) ? meaningInContext(part, passage, targetLanguage) : null;
    return meaning ? [meaning.translation.split(/[，；]/)[0] ?? ""] : [];
  });
  return meanings.length > 0
    ? { translation: meanings.join(" "), partOfSpeech: "phrase", entryId: null }
    : null;
}
