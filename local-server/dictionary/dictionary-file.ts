import { existsSync, readFileSync } from "node:fs";
import path from "node:path";
import type { CefrLevel } from "../../src/model/cefr-levels";

export const dictionaryFolder = path.join(__dirname, "..", "..", ".local", "dictionary");

export type WordFormKind =
  | "base"
  | "past"
  | "pastParticiple"
  | "presentParticiple"
  | "thirdPerson"
  | "plural"
  | "comparative"
  | "superlative";

export type DictionarySense = {
  pos: string;
  english: string;
  chinese: string[];
  examples: string[];
  synonyms: string[];
};

type PhraseTag = "ordinary" | "phrasal_verb" | "idiom";

export type DictionaryWord = {
  word: string;
  /** The most frequent word is 1; phrases and rude words have no rank. */
  rank: number | null;
  /** How often a corpus of printed texts uses it. */
  printed: number;
  level: CefrLevel | null;
  /** Keys of the exams whose vocabulary reaches this far. */
  exams: string[];
  /** Set on phrases. */
  phrase: PhraseTag | null;
  phoneticUk: string;
  phoneticUs: string;
  senses: DictionarySense[];
  /** Every Chinese word that can stand for it, beyond those of its senses. */
  chinese: string[];
};

export type DictionaryFile = {
  words: DictionaryWord[];
  /** Inflected forms with the words that they belong to. */
  forms: Record<string, [word: string, kind: WordFormKind][]>;
};

/** `words.json` is the dictionary; `uncommon.json` has the words that it leaves out. */
export function readDictionaryFile(name: "words" | "uncommon"): DictionaryFile {
  const file = path.join(dictionaryFolder, `${name}.json`);
  if (!existsSync(file))
    throw new Error(
      "The local server's dictionary is missing: build it with `node --import tsx scripts/build-dictionary.ts`.",
    );
  return JSON.parse(readFileSync(file, "utf8"));
}
