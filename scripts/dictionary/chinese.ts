import type { ReadSource } from "./sources";
import type { PartOfSpeech, Sense } from "./wordnet";

type Gloss = {
  chinese: string;
  isVerb: boolean;
  /** How much this gloss says about the Chinese word: the first of few counts most. */
  weight: number;
  /** All English words that explain the Chinese one. */
  about: Set<string>;
};

const unwanted =
  /variant of|surname|see also|^see |abbr\. for|classifier|\(old\)|\(archaic\)|\(dialect\)|used in|radical|\(Tw\)|\(vulgar\)|\(slang\)|Japanese|bound form/;
const rare = /\((literary|coll\.|Internet slang|loanword|fig\.|bound form)\)/;

const contentWords = (text: string) =>
  (text.toLowerCase().match(/[a-z]{3,}/g) ?? []).filter((word) => !commonWords.has(word));
const commonWords = new Set(
  "the and for with that from into something someone somebody sth one's used etc not are was has have its his her being which when who what can than other etc".split(
    " ",
  ),
);

/** "to run (a shop)" is found under "run". */
const englishKey = (gloss: string) =>
  gloss
    .replace(/\([^)]*\)/g, " ")
    .replace(/\b(sth|sb|sb's)\b/g, " ")
    .replace(/^\s*(to be|to|a|an|the)\s+/i, "")
    .replace(/\s+/g, " ")
    .trim()
    .toLowerCase();

/** The Chinese-English dictionary turned round, and how common each Chinese word is. */
export function readChinese(read: ReadSource) {
  const usage = new Map<string, { count: number; tag: string }>();
  for (const line of read("jieba", "dict.txt").split("\n")) {
    const [word = "", count, tag = ""] = line.split(" ");
    usage.set(word, { count: Number(count), tag });
  }
  const text = read("cedict", "data/all.js");
  const { all }: { all: [string, string, string, string | string[]][] } = JSON.parse(
    text.slice(text.indexOf("{"), text.lastIndexOf("}") + 1),
  );
  const glosses = new Map<string, Gloss[]>();
  for (const [, chinese, , definitions] of all) {
    if (!/^[\u4e00-\u9fff]{1,6}$/.test(chinese)) continue;
    const parts = [definitions]
      .flat()
      .flatMap((definition, group) =>
        definition.split(/;\s*/).map((part, place) => ({ part, group, place })),
      );
    const about = new Set(parts.flatMap(({ part }) => contentWords(part)));
    for (const { part, group, place } of parts) {
      const key = englishKey(part);
      if (!key || unwanted.test(part)) continue;
      const weight = (1 / (1 + 0.25 * group + 0.1 * place)) * (rare.test(part) ? 0.5 : 1);
      const gloss = { chinese, isVerb: /^(\([^)]*\)\s*)*to\s/.test(part), weight, about };
      glosses.set(key, [...(glosses.get(key) ?? []), gloss]);
    }
  }
  return { usage, glosses };
}
export type Chinese = ReturnType<typeof readChinese>;

const tags: Record<PartOfSpeech, RegExp> = {
  noun: /^(n|vn|s|t|an)/,
  verb: /^v/,
  adjective: /^(a|b|z)/,
  adverb: /^(d|ad|c)/,
};

/** Common words of two characters are what people say; most single characters are bookish. */
function familiarity(chinese: string, count: number) {
  const common = 0.2 + 0.3 * Math.log10(count + 1);
  return chinese.length === 1 && count < 9000 ? common * 0.55 : common;
}

/** "neighbour" and "neighbor" are one word. */
const spelling = (word: string) =>
  word
    .toLowerCase()
    .replace(/our/g, "or")
    .replace(/is(e|ed|es|ing|ation)$/, "iz$1")
    .replace(/re$/, "er");
export const sameWord = (a: string, b: string) => spelling(a) === spelling(b);

/** The Chinese words that say this sense of a word best. */
export function translateSense({ usage, glosses }: Chinese, headword: string, sense: Sense, most = 2) {
  const context = new Set([sense.definition, ...sense.examples, ...sense.synonyms].flatMap(contentWords));
  const isVerbSense = sense.partOfSpeech === "verb";
  const scores = new Map<string, number>();
  for (const synonym of new Set([headword, ...sense.synonyms.map((word) => word.toLowerCase())])) {
    const direct = sameWord(synonym, headword);
    for (const { chinese, isVerb, weight, about } of glosses.get(synonym) ?? []) {
      if (isVerb !== isVerbSense && !direct) continue;
      const { count = 0, tag = "" } = usage.get(chinese) ?? {};
      const shared = [...about].filter((word) => word !== headword && context.has(word)).length;
      const score =
        (direct ? 1 : 0.5) *
        (isVerb === isVerbSense ? 1 : 0.3) *
        (tags[sense.partOfSpeech].test(tag) ? 1 : 0.7) *
        weight *
        familiarity(chinese, count) *
        (1 + 0.4 * Math.min(3, shared));
      scores.set(chinese, (scores.get(chinese) ?? 0) + score);
    }
  }
  const ranked = [...scores].sort(([, a], [, b]) => b - a);
  const best = ranked[0]?.[1] ?? 0;
  return ranked
    .filter(([, score]) => score >= best * 0.6)
    .slice(0, most)
    .map(([chinese]) => chinese);
}

/** All Chinese words that one English word can stand for, the commonest first. */
export const chineseFor = ({ usage, glosses }: Chinese, spellings: string[]) =>
  [...new Set(spellings.flatMap((word) => glosses.get(word) ?? []).map(({ chinese }) => chinese))]
    .sort((a, b) => (usage.get(b)?.count ?? 0) - (usage.get(a)?.count ?? 0))
    .slice(0, 30);
