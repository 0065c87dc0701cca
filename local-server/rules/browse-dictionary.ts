/*
 * Lists the dictionary in key order, a page at a time. The first request sorts all words by their
 * normalized key and keeps that index in module state for later ones. Each request filters the
 * index afresh and cuts one page from the front of what is left.
 */
import { normalizeCorpusKey } from "../../src/dictionary/dictionary-text";
import { dictionary } from "../dictionary/dictionary";
import type { DictionaryWord } from "../dictionary/dictionary-file";

export const entryTypes = ["word", "phrase", "ordinary", "phrasal_verb", "idiom"] as const;
type EntryType = (typeof entryTypes)[number];

const entriesAtOnce = 30;
const sources = [{ key: "wordnet", name: "WordNet 3.1" }];

let index: { key: string; entry: DictionaryWord }[] | undefined;

function alphabetical() {
  // Plain string comparison is needed here: browsePage tests its cursor with the same operators,
  // so a locale-aware sort could skip or repeat words between pages.
  index ??= dictionary()
    .words.map((entry) => ({ key: normalizeCorpusKey(entry.word), entry }))
    .sort((a, b) => (a.key < b.key ? -1 : 1));
  return index;
}

/**
 * An idiom is found under both "phrase" and "idiom"; "word" takes only entries without a phrase
 * tag.
 */
const hasType = ({ phrase }: DictionaryWord, filter: EntryType | undefined) =>
  !filter || (filter === "word" ? !phrase : filter === "phrase" ? Boolean(phrase) : phrase === filter);

type Query = { prefix: string; filter?: EntryType; source?: string; after?: string };

/** One page of the index. The cursor is the last word of the page before. */
export function browsePage({ prefix, filter, source, after = "" }: Query) {
  const beginning = normalizeCorpusKey(prefix);
  // An unknown source gives an empty page, not an error.
  const known = !source || sources.some(({ key }) => key === source);
  const found = alphabetical().filter(
    ({ key, entry }) => known && key.startsWith(beginning) && key > after && hasType(entry, filter),
  );
  const page = found.slice(0, entriesAtOnce);
  return {
    releaseId: "wordnet-3.1",
    entries: page.map(({ entry }) => ({
      word: entry.word,
      kind: entry.phrase ? "phrase" : "word",
      phraseTags: entry.phrase ? [entry.phrase] : [],
    })),
    sources,
    next: found.length > entriesAtOnce ? page.at(-1)?.key : undefined,
  };
}
