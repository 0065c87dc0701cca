/*
 * Finds dictionary phrases in running text and looks up a single phrase by its inflected forms.
 * The text is cut into lower-case tokens that keep their offsets; a token and its base forms
 * select candidates from an index by first word, which are then compared word by word. Overlaps
 * are settled last. The index is built on first use and kept, so phrases added to the dictionary
 * afterwards are not in it.
 */
import { splitTextIntoWords } from "../../src/model/phrase-matching";
import { baseForms, dictionary, findWord, wordKey } from "./dictionary";
import type { DictionaryWord } from "./dictionary-file";

export type PhraseInText = { start: number; end: number; text: string; phrase: DictionaryWord };

const owners = /^(my|your|his|her|its|our|their|one's)$/;
const persons = /^(me|you|him|her|it|us|them|somebody)$/;

type Token = { text: string; start: number; end: number /** After white space alone. */; follows: boolean };

function tokensOf(text: string): Token[] {
  let offset = 0;
  let follows = false;
  return splitTextIntoWords(text).flatMap((part) => {
    const start = offset;
    // Counted before white space and punctuation are dropped, so that start and end still point
    // into the untouched text.
    offset += part.length;
    if (/^\s+$/.test(part)) return [];
    if (!/[\w]/.test(part)) {
      // Punctuation breaks a phrase: in "well, done" the second token does not follow, so "well
      // done" is not found there.
      follows = false;
      return [];
    }
    const token = { text: part.toLowerCase(), start, end: offset, follows };
    follows = true;
    return [token];
  });
}

function fits(expected: string, { text }: Token) {
  if (expected === text) return true;
  if (expected === "one's") return owners.test(text);
  if (expected === "somebody") return persons.test(text);
  return baseForms(text).some(({ word }) => word.word === expected);
}

/** Where the phrase that begins at this token ends; "take back" is also found in "took it back". */
function matchEnd(words: string[], phrase: DictionaryWord, tokens: Token[], from: number) {
  let place = from;
  for (const [index, word] of words.entries()) {
    const token = tokens[place];
    if (!token || (index > 0 && !token.follows)) return undefined;
    if (!fits(word, token)) {
      // For "take back" in "took it back", index 1 expects "back" but meets "it"; the pronoun is
      // skipped if "back" comes right after it.
      const object = phrase.phrase === "phrasal_verb" && index === 1 && persons.test(token.text);
      const next = tokens[place + 1];
      if (!object || !next?.follows || !fits(word, next)) return undefined;
      place += 1;
    }
    place += 1;
  }
  return tokens[place - 1]?.end;
}

let byFirstWord: Map<string, { phrase: DictionaryWord; words: string[] }[]> | undefined;

function phrasesFrom(first: string) {
  if (!byFirstWord) {
    byFirstWord = new Map();
    for (const phrase of dictionary().words) {
      if (!phrase.phrase) continue;
      const words = phrase.word.toLowerCase().split(" ");
      const key = words[0] ?? "";
      byFirstWord.set(key, [...(byFirstWord.get(key) ?? []), { phrase, words }]);
    }
  }
  return byFirstWord.get(first) ?? [];
}

/** Phrases that were chosen for learners; the others are only looked up. */
const isWorthLearning = ({ senses }: DictionaryWord) =>
  /^(phrase|phrasal verb|idiom)$/.test(senses[0]?.pos ?? "");

/** The phrases in a text, in all their forms; of two that overlap, the longer one. */
export function phrasesIn(text: string, wanted = isWorthLearning): PhraseInText[] {
  const tokens = tokensOf(text);
  // The set keeps a word that is its own base form from yielding the same phrase twice.
  const found = tokens.flatMap((token, index) =>
    [...new Set([token.text, ...baseForms(token.text).map(({ word }) => word.word)])]
      .flatMap(phrasesFrom)
      .filter(({ phrase }) => wanted(phrase))
      .flatMap(({ phrase, words }) => {
        const end = matchEnd(words, phrase, tokens, index);
        return end ? [{ start: token.start, end, text: text.slice(token.start, end), phrase }] : [];
      }),
  );
  const chosen: PhraseInText[] = [];
  // Longest first, so a shorter phrase is dropped when it overlaps one already chosen. Ends are
  // exclusive: phrases that merely touch both stay.
  for (const candidate of found.sort((a, b) => b.end - b.start - (a.end - a.start) || a.start - b.start))
    if (chosen.every(({ start, end }) => candidate.end <= start || end <= candidate.start))
      chosen.push(candidate);
  return chosen.sort((a, b) => a.start - b.start);
}

/** The dictionary's phrase behind one as it stands in a text: "kept an eye on" is "keep an eye on". */
export function findPhrase(text: string) {
  const key = wordKey(text);
  // An undefined filter makes phrasesIn use its default, so learners' phrases win over a plain
  // entry, and other phrases come last.
  const whole = (wanted?: typeof isWorthLearning) =>
    phrasesIn(key, wanted).find(({ start, end }) => start === 0 && end === key.length)?.phrase;
  return whole() ?? findWord(key) ?? whole(() => true);
}
