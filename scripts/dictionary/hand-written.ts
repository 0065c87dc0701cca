/*
 * Lays the project's own words, numbers and phrases over drafts made from other sources, changing
 * the map in place. Everything added goes through addSense, so a word that is there already keeps
 * its old senses behind the new one. Corrections of Chinese meanings come last, because they look
 * up senses that must exist by then.
 */
import type { DictionarySense, DictionaryWord } from "../../local-server/dictionary/dictionary-file";
import { dataRows } from "./data-lines";

export type Draft = Pick<DictionaryWord, "word" | "phrase" | "senses" | "chinese" | "printed"> & {
  isRude: boolean;
};
type Drafts = Map<string, Draft>;

const phraseKinds = { phrasal_verb: "phrasal verb", idiom: "idiom", ordinary: "phrase" };

/** Puts a sense of our own before those that the word already has. */
function addSense(drafts: Drafts, word: string, phrase: Draft["phrase"], sense: [string, string, string]) {
  const [pos, english, chinese] = sense;
  const written: DictionarySense = {
    pos,
    english,
    chinese: chinese.split(/[，；]/),
    examples: [],
    synonyms: [],
  };
  // The key is in lower case while `word` keeps its capitals. Chinese meanings and the printed
  // count carry over, but spelling, phrase tag and rudeness are replaced.
  const known = drafts.get(word.toLowerCase());
  drafts.set(word.toLowerCase(), {
    chinese: known?.chinese ?? [],
    printed: known?.printed ?? 0,
    isRude: false,
    word,
    phrase,
    senses: [written, ...(known?.senses ?? [])],
  });
}

/** "twenty-one" to "ninety-nine". */
function compoundNumbers() {
  const ones = "one two three four five six seven eight nine".split(" ");
  const tens = "twenty thirty forty fifty sixty seventy eighty ninety".split(" ");
  const digits = "一二三四五六七八九";
  // Twenty is at index 0 but is written with the second digit, hence `index + 1`: "twenty-one"
  // gives 二十一.
  return tens.flatMap((ten, index) =>
    ones.map((one, place) => [`${ten}-${one}`, `${digits[index + 1]}十${digits[place]}`] as const),
  );
}

/** Adds what the sources lack; gives the words among it that hold sentences together. */
export function addHandWritten(drafts: Drafts) {
  const functionWords = dataRows("function-words.txt");
  for (const [word = "", pos = "", english = "", chinese = ""] of functionWords)
    addSense(drafts, word, word.includes(" ") ? "ordinary" : null, [pos, english, chinese]);
  for (const [number, chinese] of compoundNumbers())
    addSense(drafts, number, null, ["numeral", `the number ${number}`, chinese]);
  for (const [phrase = "", kind = "", english = "", chinese = ""] of dataRows("phrases.txt")) {
    const tag = kind as keyof typeof phraseKinds;
    addSense(drafts, phrase, tag, [phraseKinds[tag], english, chinese]);
  }
  for (const [word = "", pos = "", chinese = ""] of dataRows("common-meanings.txt")) {
    const sense = drafts.get(word.toLowerCase())?.senses.find((candidate) => candidate.pos === pos);
    if (!sense) throw new Error(`common-meanings.txt: the dictionary has no ${pos} "${word}".`);
    // New meanings go first, the set drops repeats, and three remain: two new ones before three
    // different old ones leave room for one old one.
    sense.chinese = [...new Set([...chinese.split("，"), ...sense.chinese])].slice(0, 3);
  }
  return functionWords.map(([word = ""]) => word.toLowerCase());
}
