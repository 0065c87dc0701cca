/*
 * Decides which WordNet headwords become full entries of the dictionary and which are set aside as
 * uncommon. Single words are drafted from their senses and counted with their inflected forms, and
 * the count decides between the two groups; phrases are judged by their parts. Hand-written
 * entries are laid over the common drafts only after that loop, and ranks are given last, since
 * they need the final counts. Level and exams follow from the rank alone.
 */
import type { WordFormKind } from "../../local-server/dictionary/dictionary-file";
import type { CefrLevel } from "../../src/model/cefr-levels";
import { type Chinese, chineseFor, sameWord, translateSense } from "./chinese";
import { addHandWritten, type Draft } from "./hand-written";
import { type WordForm, wordForms } from "./word-forms";
import type { Sense } from "./wordnet";

/** No free list says which level or exam a word belongs to: bands of frequency stand in for them. */
const levels: [CefrLevel, number][] = [
  ["A1", 600],
  ["A2", 1400],
  ["B1", 2800],
  ["B2", 5000],
  ["C1", 8000],
  ["C2", 12_000],
];
const exams: [string, from: number, to: number][] = [
  ["zk", 1, 1600],
  ["gk", 1, 3500],
  ["cet4", 500, 4500],
  ["cet6", 1500, 6000],
  ["ky", 1000, 5500],
  ["ielts", 1500, 7000],
  ["toefl", 2000, 8000],
  ["gre", 5000, 12_000],
];

/** The word list cuts "isn't" in two: neither half is a word, or it is a much rarer one. */
const halves =
  "s t m d re ve ll don isn aren wasn weren hasn hadn haven doesn didn couldn shouldn wouldn mustn ain";
const isHalf = new Set(halves.split(" "));

/**
 * Words counted below this go to the uncommon ones unless they are wanted. Everyday compounds get
 * exactly this number from countUse, so the comparison has to stay a strict one.
 */
const leastUse = 40;
/**
 * Not to go below four: usualSenses takes away one for each part of speech, and a negative end
 * would make `slice` cut from the back.
 */
const mostSenses = 6;
const particles =
  /^(up|down|in|out|on|off|away|back|over|through|around|round|about|along|by|into|across|apart|together|after|for)$/;

function drafted(headword: string, all: Sense[], chinese: Chinese): Draft {
  const written = (sense: Sense) =>
    sense.synonyms.find((word) => word.toLowerCase() === headword) ?? headword;
  // Senses spelt without a capital win: if a headword has both "china" and "China", only the
  // senses of the first stay. When all are capitalised they are all kept, and the word takes the
  // capital.
  const common = all.filter((sense) => written(sense) === headword);
  const senses = common.length > 0 ? common : all;
  return {
    word: senses[0] ? written(senses[0]) : headword,
    phrase: headword.includes(" ") ? phraseTag(headword, senses) : null,
    isRude: senses[0]?.isRude ?? false,
    printed: senses.reduce((sum, { count }) => sum + count, 0),
    chinese: chineseFor(chinese, [
      headword,
      ...new Set(
        senses.flatMap(({ synonyms }) =>
          synonyms.filter((word) => word !== headword && sameWord(word, headword)),
        ),
      ),
    ]),
    senses: usualSenses(senses).map((sense) => ({
      pos: sense.partOfSpeech,
      english: sense.definition,
      chinese: translateSense(chinese, headword, sense),
      examples: sense.examples.slice(0, 2),
      synonyms: sense.synonyms.filter((word) => word.toLowerCase() !== headword).slice(0, 5),
    })),
  };
}

/** The first of each part of speech, and those that the corpus uses most. */
function usualSenses(senses: Sense[]) {
  const sorted = [...senses].sort((a, b) => b.count - a.count);
  const isFirst = ({ partOfSpeech }: Sense, index: number) =>
    sorted.findIndex((other) => other.partOfSpeech === partOfSpeech) === index;
  const firsts = sorted.filter(isFirst);
  const others = sorted.filter((sense) => !firsts.includes(sense) && sense.count > 0);
  // With noun senses counted 10, 5 and 0 and a verb sense counted 0, the 10, the 5 and the verb
  // stay: the first of a part of speech needs no count, the others do.
  const kept = [...firsts, ...others.slice(0, mostSenses - firsts.length)];
  return sorted.filter((sense) => kept.includes(sense));
}

/**
 * A verb followed by particles alone is a phrasal verb ("look up"), another phrase of three or
 * more words is an idiom unless it is a noun ("kick the bucket"), and the rest is ordinary ("ice
 * cream").
 */
function phraseTag(phrase: string, senses: Sense[]) {
  const words = phrase.split(" ");
  const isVerb = senses[0]?.partOfSpeech === "verb";
  if (isVerb && words.slice(1).every((word) => particles.test(word))) return "phrasal_verb";
  return words.length > 2 && senses[0]?.partOfSpeech !== "noun" ? "idiom" : "ordinary";
}

/** How often a word is used, in all its forms and spellings. */
function countUse(headword: string, senses: Sense[], forms: WordForm[], frequencies: Map<string, number>) {
  const frequency = (word: string) => frequencies.get(word) ?? 0;
  // The word list has no compounds: those of everyday words count as just common enough.
  if (headword.includes("-"))
    return { count: headword.split("-").every((part) => frequency(part) > 400) ? leastUse : 1, forms: [] };
  if (isHalf.has(headword)) return { count: 0, forms: [] };
  const spelledAlike = senses.flatMap(({ synonyms }) => synonyms.filter((word) => sameWord(word, headword)));
  // The highest of the spellings counts, not their sum. When it is 0, the test below drops all
  // regular forms, and only irregular ones can add to the count.
  const own = Math.max(frequency(headword), ...spelledAlike.map((word) => frequency(word.toLowerCase())));
  // "does" is no sign that people talk about a doe.
  const real = forms.filter(({ form, isRegular }) => !isRegular || frequency(form) < own * 30);
  // The past and its participle are often one spelling, which must be counted once; a form equal
  // to the headword is in `own` already.
  const inflected = [...new Set(real.map(({ form }) => form))].filter((form) => form !== headword);
  return { count: inflected.reduce((sum, form) => sum + frequency(form), own), forms: real };
}

/** Sorts the words into common and uncommon ones, and gives the common ones rank, level and forms. */
export function selectWords({
  wordNet,
  chinese,
  frequencies,
  wanted,
}: {
  wordNet: Map<string, Sense[]>;
  chinese: Chinese;
  frequencies: Map<string, number>;
  /** Taken in, however rare they are. */
  wanted: Set<string>;
}) {
  const inUse = (word: string) => frequencies.has(word) || wanted.has(word);
  const forms: Record<string, [string, WordFormKind][]> = {};
  const counts = new Map<string, number>();
  const drafts = new Map<string, Draft>();
  const rest: Draft[] = [];

  for (const [headword, senses] of wordNet) {
    if (!/^[a-z][a-z' éèêàçñöüï-]*$/.test(headword) || (headword.length === 1 && headword !== "a")) continue;
    const kinds = new Set(senses.map(({ partOfSpeech }) => partOfSpeech));
    const parts = headword.split(" ");
    // Phrases get no count and no forms, and `wanted` has no say in them.
    if (parts.length > 1) {
      const hasMeaning = chinese.glosses.has(headword);
      const isCommon =
        parts.every((part) => (frequencies.get(part) ?? 0) > 400) &&
        (hasMeaning || kinds.has("verb") || senses.some(({ count }) => count > 0));
      if (isCommon) drafts.set(headword, drafted(headword, senses, chinese));
      else if (hasMeaning) rest.push(drafted(headword, senses, chinese));
      continue;
    }
    const inflected = [...kinds].flatMap((kind) => wordForms(headword, kind, inUse));
    const { count, forms: own } = countUse(headword, senses, inflected, frequencies);
    const draft = (count > 0 || wanted.has(headword)) && drafted(headword, senses, chinese);
    // The list has no capitals, so short abbreviations pass for everyday words.
    if (!draft || /^[A-Z]{2,4}$/.test(draft.word)) continue;
    if (count < leastUse && ![headword, ...own.map(({ form }) => form)].some((form) => wanted.has(form))) {
      rest.push(draft);
      continue;
    }
    drafts.set(headword, draft);
    counts.set(headword, count);
    for (const { form, kind } of own) {
      if (form === headword) continue;
      forms[form] ??= [];
      if (!forms[form].some(([word, known]) => word === headword && known === kind))
        forms[form].push([headword, kind]);
    }
  }
  for (const bases of Object.values(forms))
    bases.sort(([a], [b]) => (counts.get(b) ?? 0) - (counts.get(a) ?? 0));

  // Has to run after the loop, which would otherwise overwrite these drafts. The words it returns
  // get at least their own frequency as count; without that, those that WordNet lacks would rank
  // as if nobody used them.
  for (const word of addHandWritten(drafts))
    counts.set(word, Math.max(counts.get(word) ?? 0, frequencies.get(word) ?? 0));

  /** "given" is learnt with "give". */
  const isFormOfAnother = (word: string) =>
    forms[word]?.some(([base]) => (counts.get(base) ?? 0) >= (counts.get(word) ?? 0)) ?? false;
  // What is filtered out here stays in the dictionary, just without a rank. isName lets weekdays
  // and months through despite their capital, and the lone "I" because it asks for a second
  // character.
  const ranked = [...drafts.entries()]
    .filter(
      ([word, draft]) => !draft.phrase && !draft.isRude && !isName(draft.word) && !isFormOfAnother(word),
    )
    .sort(([a], [b]) => (counts.get(b) ?? 0) - (counts.get(a) ?? 0));
  const ranks = new Map(ranked.map(([headword], index) => [headword, index + 1]));
  const words = [...drafts].map(([headword, { isRude: _, ...draft }]) => {
    const rank = ranks.get(headword) ?? null;
    return { ...draft, rank, ...bands(rank) };
  });
  return {
    words,
    forms,
    uncommon: rest.map(({ isRude: _, ...draft }) => ({ ...draft, rank: null, ...bands(null) })),
  };
}

/** Names of people and places are in the dictionary, but nobody learns them from a wordbook. */
const isName = (word: string) =>
  /^[A-Z]./.test(word) && !/(day|ber|uary)$|^(March|April|May|June|July|August|I'.*)$/.test(word);

/**
 * Rank 1000 is past 600 but within 1400, so it gets A2, and its exams are zk, gk, cet4 and ky,
 * since both ends of a band belong to it. Past the last band the level is null and the list empty,
 * as for a word without a rank.
 */
const bands = (rank: number | null) => ({
  level: (rank && levels.find(([, last]) => rank <= last)?.[0]) || null,
  exams: rank ? exams.filter(([, from, to]) => from <= rank && rank <= to).map(([exam]) => exam) : [],
});
