/*
 * Compares the keyed texts of each language with the English ones, after flattening both trees
 * into pairs of dotted path and text.
 */
import { resources } from "./resources";

type Tree = { [key: string]: string | Tree };

/**
 * A text under a, then b, gets the path "a.b".
 */
const texts = (tree: Tree, path = ""): [string, string][] =>
  Object.entries(tree).flatMap(([key, value]): [string, string][] =>
    typeof value === "string" ? [[path + key, value]] : texts(value, `${path}${key}.`),
  );
/**
 * Repeats are kept, so a placeholder used twice in English must appear twice in the translation.
 */
const placeholders = (text: string) => (text.match(/\{\{\w+\}\}/g) ?? []).sort();

const { "en-US": english, ...others } = resources;
const originals = new Map(texts(english.translation));

test.each(Object.entries(others))(
  "%s has the keys and placeholders of the English texts",
  (_, { translation }) => {
    const translations = texts(translation);
    // English stands in for whole groups that a language lacks, but never for single texts of a group.
    const groups = new Set(Object.keys(translation));
    // The first part of a path names its group.
    const expected = [...originals.keys()].filter((key) => groups.has(key.split(".")[0] ?? ""));
    expect(translations.map(([key]) => key).sort()).toEqual(expected.sort());
    for (const [key, text] of translations)
      expect({ key, has: placeholders(text) }).toEqual({ key, has: placeholders(originals.get(key) ?? "") });
  },
);
