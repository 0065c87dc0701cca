/**
 * Turns the many spellings of a part of speech into full names, and these into short labels. One
 * table feeds a map from every name and spelling to its row, and both exported functions search it
 * through the same key cleaning. Display first normalizes the text, then splits the result and
 * finds each row again by its name, so names have to stay keys of the map. Text that isn't known
 * passes through rather than getting lost.
 */
type PartOfSpeech = { name: string; label: string; qualifier?: string; spellings?: string[] };

/**
 * Rows may share a label, and the qualifier then tells them apart: "vt" and "vi" are both "v.",
 * but "[T]" and "[I]". A name counts as a spelling by itself and needn't be repeated. The order of
 * the rows doesn't show, since results are sorted.
 */
const partsOfSpeech: PartOfSpeech[] = [
  { name: "noun", label: "n.", spellings: ["n", "名词", "名詞"] },
  { name: "countable noun", label: "n.", qualifier: "[C]", spellings: ["n-count"] },
  { name: "uncountable noun", label: "n.", qualifier: "[U]", spellings: ["n-uncount", "mass noun"] },
  { name: "countable or uncountable noun", label: "n.", qualifier: "[C/U]", spellings: ["n-var"] },
  { name: "singular noun", label: "n.", qualifier: "(sing.)", spellings: ["n-sing"] },
  { name: "plural noun", label: "n.", qualifier: "(pl.)", spellings: ["n-plural"] },
  { name: "proper noun", label: "n.", qualifier: "(proper)", spellings: ["n-proper"] },
  { name: "plural proper noun", label: "n.", qualifier: "(proper pl.)", spellings: ["n-proper-plural"] },
  { name: "title noun", label: "n.", qualifier: "(title)", spellings: ["n-title"] },
  { name: "verb", label: "v.", spellings: ["v", "动词", "動詞"] },
  { name: "modal verb", label: "v.", qualifier: "(modal)" },
  { name: "auxiliary verb", label: "v.", qualifier: "(auxiliary)" },
  { name: "linking verb", label: "v.", qualifier: "(linking)" },
  { name: "passive verb", label: "v.", qualifier: "(passive)", spellings: ["v-passive"] },
  { name: "transitive verb", label: "v.", qualifier: "[T]", spellings: ["vt", "verb [transitive]"] },
  { name: "intransitive verb", label: "v.", qualifier: "[I]", spellings: ["vi", "verb [intransitive]"] },
  { name: "adjective", label: "adj.", spellings: ["a", "adj", "adjectives", "adjecive", "形容词", "形容詞"] },
  { name: "adverb", label: "adv.", spellings: ["adv", "副词", "副詞"] },
  { name: "preposition", label: "prep.", spellings: ["prep", "介词", "介詞"] },
  { name: "conjunction", label: "conj.", spellings: ["conj", "连词", "連詞"] },
  { name: "pronoun", label: "pron.", spellings: ["pron", "代词", "代詞"] },
  { name: "determiner", label: "det.", spellings: ["det", "限定词", "限定詞"] },
  { name: "article", label: "art.", spellings: ["art", "冠词", "冠詞"] },
  { name: "definite article", label: "art.", qualifier: "(definite)" },
  { name: "indefinite article", label: "art.", qualifier: "(indefinite)" },
  {
    name: "exclamation",
    label: "interj.",
    spellings: ["interj", "int", "interjection", "exclam", "感叹词", "感嘆詞"],
  },
  { name: "particle", label: "part.", spellings: ["part", "助词", "助詞"] },
  { name: "phrase", label: "phr.", spellings: ["phr", "短语", "短語"] },
  { name: "phrasal verb", label: "phr. v.", spellings: ["phr v", "phrv", "动词短语", "動詞短語"] },
  { name: "noun phrase", label: "n. phr.", spellings: ["n phr"] },
  { name: "verb phrase", label: "v. phr.", spellings: ["v phr"] },
  { name: "adjective phrase", label: "adj. phr.", spellings: ["adj phr"] },
  { name: "adverbial phrase", label: "adv. phr.", spellings: ["adv phr", "adverb phrase"] },
  { name: "prepositional phrase", label: "prep. phr.", spellings: ["prep phr"] },
  { name: "abbreviation", label: "abbr.", spellings: ["abbr"] },
  { name: "written abbreviation", label: "abbr." },
  { name: "short form", label: "abbr." },
  { name: "number", label: "num.", spellings: ["num", "numeral", "数词", "數詞"] },
  { name: "ordinal number", label: "num.", qualifier: "(ordinal)" },
  { name: "quantifier", label: "quant.", spellings: ["quant"] },
  { name: "combining form", label: "comb.", spellings: ["comb"] },
  { name: "collocation", label: "colloc.", spellings: ["colloc"] },
  { name: "idiom", label: "idiom" },
  { name: "prefix", label: "prefix" },
  { name: "suffix", label: "suffix" },
  { name: "symbol", label: "symbol" },
  { name: "convention", label: "convention" },
  { name: "colour", label: "colour", spellings: ["color"] },
  { name: "infinitive marker", label: "inf. marker", spellings: ["inf marker"] },
];

/**
 * Keys are stored as written, while findRow cleans what it looks for. A new name or spelling must
 * therefore be in lower case, without full stops, with plain hyphens and single blanks, or it will
 * never match. If two rows had the same key, the later one would win.
 */
const rows = new Map(
  partsOfSpeech.flatMap((row) => [row.name, ...(row.spellings ?? [])].map((key) => [key, row])),
);

function findRow(piece: string) {
  // "N–COUNT" becomes "n-count" and "N." becomes "n". NFKC also makes full-width letters ordinary
  // ones, and the dash range covers the typographic hyphens and dashes that dictionaries use.
  const key = piece
    .normalize("NFKC")
    .trim()
    .toLowerCase()
    .replace(/[\u2010-\u2014\u2212]/g, "-")
    .replaceAll(".", "")
    .replace(/\s+/g, " ");
  return rows.get(key);
}

/** Different dictionaries write the same thing in many ways: "vt / vi" becomes "intransitive verb, transitive verb". */
export function normalizeDictionaryPartOfSpeech(
  text: string | null | undefined,
  { knownOnly = false } = {},
): string {
  if (!text?.trim()) return "";
  const whole = findRow(text);
  if (whole) return whole.name;
  // NFKC comes before the split so that full-width commas, semicolons and slashes divide the text,
  // too. Blanks around a piece don't matter, because findRow trims them.
  const names = text
    .normalize("NFKC")
    .split(/[,;、/]/)
    .map((piece) => findRow(piece)?.name);
  // All pieces must be known, or none is translated; an empty piece, as after a trailing comma,
  // counts as unknown. Removing duplicates and sorting makes "vt / vi" and "vi / vt" give the same
  // result.
  if (names.every((name) => name !== undefined)) return [...new Set(names)].sort().join(", ");
  return knownOnly ? "" : text;
}

/** The short form for a row of meanings, such as "n. / v."; unknown parts stay as they are. */
export function displayDictionaryPartOfSpeech(
  text: string | null | undefined,
  { qualifiers = false } = {},
): string {
  // Known names arrive joined by commas. Unknown text arrives as it was written, and there a slash
  // divides only with blanks on both sides.
  const labels = normalizeDictionaryPartOfSpeech(text)
    .split(/[,;]|\s\/\s/)
    .map((piece) => {
      const row = findRow(piece);
      if (!row) return piece.trim();
      return qualifiers && row.qualifier ? `${row.label} ${row.qualifier}` : row.label;
    });
  // Without qualifiers "vt / vi" gives "v." twice, which the set reduces to one. Empty pieces are
  // dropped, so blank input ends as an empty string.
  return [...new Set(labels.filter(Boolean))].sort().join(" / ");
}
