/*
 * Looks a text up in the dictionary and builds two lists: `groups`, one for each base with at
 * least two forms, and `roots`, the known word parts found in it with example words. Both pass
 * their words through `related`, which adds the learner's saved status and an entry in the
 * learner's own language.
 */
import { baseForms, dictionary, findWord, formsOf, wordKey } from "../dictionary/dictionary";
import type { LearnerContext } from "../trpc";
import { formEntry, lookUp } from "./dictionary-entries";
import { findSavedWord } from "./notes";
import { ownLanguage } from "./own-language";

type Part = { entry: string; meaning: string; origin: string; pattern: RegExp };

/**
 * The hyphen tells where the part must stand and asks for some letters beside it. "-less" becomes
 * `.{3}less$`, which takes "careless" but not "unless"; "tele-" becomes `^tele.{4}`; a part
 * without a hyphen may stand anywhere.
 */
const part = (entry: string, meaning: string, origin: string): Part => ({
  entry,
  meaning,
  origin,
  pattern: new RegExp(
    entry.startsWith("-")
      ? `.{3}${entry.slice(1)}$`
      : entry.endsWith("-")
        ? `^${entry.slice(0, -1)}.{4}`
        : entry,
  ),
});

const parts = [
  part("port", "to carry", "Latin portare"),
  part("spect", "to look", "Latin specere"),
  part("scrib", "to write", "Latin scribere"),
  part("vis", "to see", "Latin videre"),
  part("dict", "to say", "Latin dicere"),
  part("struct", "to build", "Latin struere"),
  part("graph", "to write or draw", "Greek graphein"),
  part("tele-", "far away", "Greek tele"),
  part("inter-", "between", "Latin inter"),
  part("over-", "too much", "Old English ofer"),
  part("mis-", "wrongly", "Old English mis-"),
  part("-less", "without", "Old English -lēas"),
  part("-ful", "full of", "Old English -full"),
  part("-ness", "the state of being", "Old English -nes"),
  part("-able", "that can be done", "Latin -abilis"),
  part("-ment", "the result of doing", "Latin -mentum"),
];

const examplesOfRoot = 3;

/** Forms of the word and words that share its roots, with what the learner has saved of them. */
export function relatedWords(context: LearnerContext, text: string) {
  const related = (word: string) => {
    const saved = findSavedWord(context, word);
    const { exact, lemma } = lookUp(context, word, ownLanguage(context));
    // An entry of the word itself wins over one made from its lemma.
    const entry = exact ?? (lemma && formEntry(lemma.entry, word));
    return {
      word,
      saved: saved && { learningStatus: saved.learningStatus },
      entry: entry && {
        id: entry.id,
        translation: entry.translation,
        definition: entry.definition,
        audio: entry.audioUs,
      },
    };
  };
  const own = findWord(text);
  // A base that is the word's own object counts once. Two different bases mark each group as
  // ambiguous, even when one of them has too few forms to show.
  const bases = new Set([...baseForms(text).map(({ word }) => word), ...(own && !own.phrase ? [own] : [])]);
  const groups = [...bases].flatMap((base) => {
    const forms = formsOf(base);
    if (forms.length < 2) return [];
    return [
      {
        base: base.word,
        ambiguous: bases.size > 1,
        forms: forms.map(({ word, kinds }) => ({ ...related(word), kinds })),
      },
    ];
  });
  const key = wordKey(text);
  // A phrase gets no roots. Examples need a rank, and the lowest ranks come first; they are cut to
  // three before `related` looks them up.
  const roots = parts
    .filter(({ pattern }) => !own?.phrase && pattern.test(key))
    .map(({ pattern, ...root }) => ({
      ...root,
      examples: dictionary()
        .words.filter(({ word, rank }) => rank && word !== key && pattern.test(word))
        .sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0))
        .slice(0, examplesOfRoot)
        .map(({ word }) => related(word)),
    }));
  return { groups, roots };
}
