import { normalizeCorpusKey } from "../../src/dictionary/dictionary-text";
import {
  type DictionaryFile,
  type DictionaryWord,
  readDictionaryFile,
  type WordFormKind,
} from "./dictionary-file";

function indexed({ words: all, forms }: DictionaryFile) {
  // Without a translation a form's own entry only hides the word that it belongs to: "clocks" is "clock".
  const words = all.filter(
    ({ word, senses }) => !Object.hasOwn(forms, word) || senses.some(({ chinese }) => chinese.length > 0),
  );
  return {
    words,
    forms: new Map(Object.entries(forms)),
    byKey: new Map(words.map((word) => [wordKey(word.word), word])),
  };
}

function once<Value>(make: () => Value) {
  let made: Value | undefined;
  return () => {
    made ??= make();
    return made;
  };
}

export const dictionary = once(() => indexed(readDictionaryFile("words")));
/** The rarer words, which only a generated entry can explain. */
const uncommon = once(() => indexed(readDictionaryFile("uncommon")));

/** The word without accents and without what surrounds it in a text: "Café," is looked up as "cafe". */
export const wordKey = (text: string) =>
  normalizeCorpusKey(text)
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, "")
    .trim();

export const findWord = (text: string) => {
  const key = wordKey(text);
  return dictionary().byKey.get(key) ?? dictionary().byKey.get(key.replace(/'s$/, ""));
};

/** The words of which this one is an inflected form, the most used first. */
export function baseForms(text: string): { word: DictionaryWord; kind: WordFormKind }[] {
  const { byKey, forms } = dictionary();
  const key = wordKey(text).replace(/'s$/, "");
  return (forms.get(key) ?? []).flatMap(([base, kind]) => {
    const word = byKey.get(base);
    return word ? [{ word, kind }] : [];
  });
}

/** All inflected forms of a base form, with what they are. */
export function formsOf(base: DictionaryWord) {
  const key = wordKey(base.word);
  const kinds = new Map<string, WordFormKind[]>([[key, ["base"]]]);
  for (const [form, bases] of dictionary().forms)
    for (const [word, kind] of bases) if (word === key) kinds.set(form, [...(kinds.get(form) ?? []), kind]);
  return [...kinds].map(([word, all]) => ({ word, kinds: all }));
}

export const findUncommonWord = (text: string) => uncommon().byKey.get(wordKey(text));

const idMark = "dic_";
export const entryId = ({ word }: DictionaryWord) => idMark + wordKey(word).replaceAll(" ", "_");
export const wordOfEntry = (id: string) =>
  id.startsWith(idMark) ? dictionary().byKey.get(id.slice(idMark.length).replaceAll("_", " ")) : undefined;
