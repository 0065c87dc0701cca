import type { ReadSource } from "./sources";

export type PartOfSpeech = "noun" | "verb" | "adjective" | "adverb";
const files: [PartOfSpeech, string][] = [
  ["noun", "noun"],
  ["verb", "verb"],
  ["adjective", "adj"],
  ["adverb", "adv"],
];

export type Sense = {
  partOfSpeech: PartOfSpeech;
  definition: string;
  examples: string[];
  /** Every word of this meaning, the headword among them. */
  synonyms: string[];
  /** How often the sense was met in a corpus whose words are marked with their senses. */
  count: number;
  isRude: boolean;
};

/** The meanings that mark others as words not to be taught: obscenity, vulgarism, disparagement and so on. */
const rudeMarks = /^(obscenity|vulgarism|disparagement|ethnic slur|derogation|dirty word)$/;

const plain = (word: string) => word.replace(/\([a-z]+\)$/, "").replaceAll("_", " ");

function readSynset(line: string, rudeMarkOffsets: Set<string>) {
  const [data = "", gloss = ""] = line.split(" | ");
  const fields = data.split(" ");
  const words = Number.parseInt(fields[3] ?? "0", 16);
  return {
    isRude: fields.some((field, index) => field === ";u" && rudeMarkOffsets.has(fields[index + 1] ?? "")),
    synonyms: Array.from({ length: words }, (_, index) => plain(fields[4 + 2 * index] ?? "")),
    definition: gloss.split('; "')[0]?.trim() ?? "",
    examples: [...gloss.matchAll(/"([^"]+)"/g)].map(([, example = ""]) => example.trim()),
  };
}

const lines = (text: string) => text.split("\n").filter((line) => line && !line.startsWith("  "));

/** The senses of each word, the usual ones first. */
export function readWordNet(read: ReadSource) {
  const counts = new Map<string, number>();
  for (const line of lines(read("wordnet", "dict/index.sense"))) {
    const [key = "", offset, , count] = line.split(" ");
    const [word, type] = key.split("%");
    // Type 5 are adjectives that lean on another one; their offsets lie in the same file.
    if (count !== "0")
      counts.set(`${word} ${type?.startsWith("5") ? "3" : type?.[0]} ${offset}`, Number(count));
  }
  const rudeMarkOffsets = new Set(
    lines(read("wordnet", "dict/data.noun"))
      .filter((line) => rudeMarks.test(plain(line.split(" ")[4] ?? "")))
      .map((line) => line.slice(0, 8)),
  );
  const words = new Map<string, Sense[]>();
  for (const [index, [partOfSpeech, file]] of files.entries()) {
    const synsets = new Map(
      lines(read("wordnet", `dict/data.${file}`)).map((line) => [line.slice(0, 8), line]),
    );
    for (const line of lines(read("wordnet", `dict/index.${file}`))) {
      const fields = line.trim().split(" ");
      const [word = "", , total] = fields;
      const senses = fields.slice(-Number(total)).map((offset) => ({
        partOfSpeech,
        ...readSynset(synsets.get(offset) ?? "", rudeMarkOffsets),
        count: counts.get(`${word} ${index + 1} ${offset}`) ?? 0,
      }));
      const headword = plain(word);
      words.set(headword, [...(words.get(headword) ?? []), ...senses]);
    }
  }
  return words;
}
