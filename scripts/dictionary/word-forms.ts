/*
 * Gives the inflected forms of a word, from a list of irregular ones and from spelling rules. The
 * list is read once, when the module is loaded. For each kind of form that the list lacks, the
 * rules propose spellings and the caller's `inUse` picks among them; irregular forms are never put
 * to that test.
 */
import type { WordFormKind } from "../../local-server/dictionary/dictionary-file";
import { dataLines } from "./data-lines";
import type { PartOfSpeech } from "./wordnet";

export type WordForm = { form: string; kind: WordFormKind; isRegular?: true };

const irregularKinds = {
  verb: ["past", "pastParticiple"],
  noun: ["plural"],
  adjective: ["comparative", "superlative"],
} as const;

function readIrregularForms() {
  const forms = new Map<string, WordForm[]>();
  let partOfSpeech: keyof typeof irregularKinds = "verb";
  for (const line of dataLines("irregular-forms.txt")) {
    const [base = "", ...columns] = line.split(" ");
    // A line of one word is a heading that sets the part of speech for the lines after it.
    if (columns.length === 0) {
      partOfSpeech = base as keyof typeof irregularKinds;
      continue;
    }
    const kinds = irregularKinds[partOfSpeech];
    // Columns get their kind by position, with variants parted by a slash: under verbs, "get got
    // got/gotten" would give the past "got" and the participles "got" and "gotten".
    forms.set(
      `${partOfSpeech} ${base}`,
      columns.flatMap((column, index) =>
        column.split("/").map((form) => ({ form, kind: kinds[index] ?? "past" })),
      ),
    );
  }
  return forms;
}
const irregular = readIrregularForms();

/** Every spelling that the rules allow, the likeliest first; a word list decides which of them are in use. */
function spellings(base: string, ending: "s" | "ed" | "ing" | "er" | "est"): string[] {
  const consonantY = /[^aeiou]y$/.test(base);
  if (ending === "s") {
    if (consonantY) return [`${base.slice(0, -1)}ies`];
    return /(s|x|z|ch|sh)$/.test(base)
      ? [`${base}es`]
      : [`${base}s`, ...(/o$/.test(base) ? [`${base}es`] : [])];
  }
  if (ending === "ing") {
    if (/ie$/.test(base)) return [`${base.slice(0, -2)}ying`];
    // Drops a silent e ("make", "making") but leaves "see", "shoe" and "dye" to the plain ending.
    if (/[^eoy]e$/.test(base)) return [`${base.slice(0, -1)}ing`];
  } else {
    if (/e$/.test(base)) return [`${base}${ending.slice(1)}`];
    if (consonantY) return [`${base.slice(0, -1)}i${ending}`];
  }
  // The last consonant may double only after a single vowel, save for l: "stop" proposes
  // "stopped", "rain" just "rained", and "travel" both "traveled" and "travelled".
  const doubled = /(^|[^aeiou])[aeiou][bdgkmnprtvz]$|[aeiou]l$/.test(base)
    ? [`${base}${base.slice(-1)}${ending}`]
    : [];
  // Short words double their last letter (stopped), longer ones only when they end in a stressed syllable.
  return /^[^aeiou]*[aeiou][^aeiou]$/.test(base)
    ? [...doubled, `${base}${ending}`]
    : [`${base}${ending}`, ...doubled];
}

const regularKinds: Record<PartOfSpeech, [WordFormKind, Parameters<typeof spellings>[1]][]> = {
  verb: [
    ["thirdPerson", "s"],
    ["past", "ed"],
    ["pastParticiple", "ed"],
    ["presentParticiple", "ing"],
  ],
  noun: [["plural", "s"]],
  adjective: [
    ["comparative", "er"],
    ["superlative", "est"],
  ],
  adverb: [],
};

/** The inflected forms of a word. `inUse` knows whether a spelling occurs in real texts. */
export function wordForms(
  base: string,
  partOfSpeech: PartOfSpeech,
  inUse: (word: string) => boolean,
): WordForm[] {
  // The part of speech is not looked at here, so a word that is also a noun gives these forms
  // twice; selectWords drops the repeats.
  if (base === "be")
    return [
      { form: "am", kind: "base" },
      { form: "are", kind: "base" },
      { form: "is", kind: "thirdPerson" },
      { form: "being", kind: "presentParticiple" },
      ...(irregular.get("verb be") ?? []),
    ];
  if (base === "have")
    return [
      { form: "has", kind: "thirdPerson" },
      { form: "having", kind: "presentParticiple" },
      ...(irregular.get("verb have") ?? []),
    ];
  const special = irregular.get(`${partOfSpeech} ${base}`) ?? [];
  // An irregular form replaces the regular ones of its own kind only: "get" can still have "gets"
  // and "getting". The `isRegular` mark lets countUse doubt forms that are far too frequent.
  const regular = regularKinds[partOfSpeech]
    .filter(([kind]) => !special.some((form) => form.kind === kind))
    .flatMap(([kind, ending]) =>
      spellings(base, ending)
        .filter(inUse)
        .map((form) => ({ form, kind, isRegular: true as const })),
    );
  // "offer" is not the comparative of "off": an adjective that compares does so in both degrees.
  if (partOfSpeech === "adjective" && new Set(regular.map(({ kind }) => kind)).size < 2) return special;
  return [...special, ...regular];
}
