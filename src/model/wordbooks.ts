/*
 * Lists the word books that the app knows, and derives from that one list both the type of their
 * keys and the schema that checks them. A book's words are determined in one of five ways: by a
 * dictionary tag, a kept list of entries, a fixed data version, an Oxford list or a set of CEFR
 * levels. A separate list of exams decides what wordbookVisibleOnSite hides outside the China
 * site; a key that is not on it, even an unknown one, stays visible.
 */
import { z } from "zod";
import type { CefrLevel } from "./cefr-levels";

/**
 * The fields that determine a book's words are all optional, so the compiler does not notice a
 * book that has none of them or several. Each book below carries exactly one, and a new book has
 * to keep to that.
 */
export type WordbookDefinition = {
  /**
   * Also joins the book to its translations and to the exam list. After a renaming the compiler
   * points out the translations, but not the exam list, which holds plain strings of its own.
   */
  key: string;
  /** The dictionary tag that marks the book's words. */
  tag?: string;
  label: string;
  description: string;
  /** No dictionary tag marks these words: the server keeps a list of entries. */
  requiresEntries?: true;
  /** A data version fixes the book's words and their order. */
  snapshotOrder?: true;
  oxfordList?: string;
  /**
   * Names each level that the book takes in, the lower ones included: cefr-b1 has A1, A2 and B1,
   * not B1 alone.
   */
  cefrLevels?: readonly CefrLevel[];
};

/**
 * The closing "as const" keeps each key as a literal type, and "satisfies" checks the entries
 * without widening them. With an ordinary type annotation in their place, WordbookKey would be no
 * more than string.
 */
export const wordbooks = [
  {
    key: "zk",
    tag: "zk",
    label: "Zhongkao",
    description: "Middle school and Zhongkao essentials for building a steady vocabulary foundation.",
  },
  {
    key: "gk",
    tag: "gk",
    label: "Gaokao",
    description: "High school and Gaokao vocabulary for reading, writing, and common exam expressions.",
  },
  {
    key: "cet4",
    tag: "cet4",
    label: "CET-4",
    description: "CET-4 core words for campus topics, reading passages, and listening materials.",
  },
  {
    key: "cet6",
    tag: "cet6",
    label: "CET-6",
    description: "CET-6 vocabulary with more abstract meanings for advanced reading and writing.",
  },
  {
    key: "tem4",
    requiresEntries: true,
    label: "TEM-4",
    description: "Core vocabulary for the Test for English Majors, Band 4.",
  },
  {
    key: "tem8",
    requiresEntries: true,
    label: "TEM-8",
    description: "Core vocabulary for the Test for English Majors, Band 8.",
  },
  {
    key: "ky",
    tag: "ky",
    label: "Kaoyan",
    description:
      "Kaoyan English vocabulary for dense reading, academic prose, and familiar words with deeper meanings.",
  },
  {
    key: "toefl",
    tag: "toefl",
    label: "TOEFL",
    description: "TOEFL academic vocabulary for campus life, lectures, and subject-based communication.",
  },
  {
    key: "gre",
    tag: "gre",
    label: "GRE",
    description: "GRE advanced vocabulary with abstract, academic, and logical reasoning expressions.",
  },
  {
    key: "ielts",
    tag: "ielts",
    label: "IELTS",
    description:
      "IELTS vocabulary for academic and daily-life contexts across speaking, writing, and reading.",
  },
  {
    key: "frq-8000",
    snapshotOrder: true,
    label: "Contemporary High-Frequency 8000 Words",
    description:
      "Selected by frequency in a contemporary English text corpus, this book contains the 8,000 most common entries, with an emphasis on modern reading and technology-related language. A fixed data version keeps the learning scope stable.",
  },
  {
    key: "oxford-3000",
    oxfordList: "Oxford 3000",
    label: "Oxford 3000",
    description: "The Oxford 3000 core words for high-value general English foundations.",
  },
  {
    key: "oxford-5000",
    oxfordList: "Oxford 5000",
    label: "Oxford 5000",
    description: "The Oxford 3000 plus advanced high-value words from the Oxford 5000.",
  },
  {
    key: "longman-9000",
    requiresEntries: true,
    label: "Longman Communication 9000",
    description: "General English vocabulary from the Longman Communication 9000.",
  },
  {
    key: "cefr-a1",
    cefrLevels: ["A1"],
    label: "CEFR A1",
    description: "Vocabulary graded A1, for studying greetings, simple facts, and everyday needs.",
  },
  {
    key: "cefr-a2",
    cefrLevels: ["A1", "A2"],
    label: "CEFR A2",
    description:
      "Vocabulary graded A1-A2, including lower levels, for familiar topics, daily activities, and short exchanges.",
  },
  {
    key: "cefr-b1",
    cefrLevels: ["A1", "A2", "B1"],
    label: "CEFR B1",
    description:
      "Vocabulary graded A1-B1, including lower levels, for common situations, opinions, and connected speech.",
  },
  {
    key: "cefr-b2",
    cefrLevels: ["A1", "A2", "B1", "B2"],
    label: "CEFR B2",
    description:
      "Vocabulary graded A1-B2, including lower levels, for detailed discussion, reading, and argument.",
  },
  {
    key: "cefr-c1",
    cefrLevels: ["A1", "A2", "B1", "B2", "C1"],
    label: "CEFR C1",
    description:
      "Vocabulary graded A1-C1, including lower levels, for nuanced expression, academic reading, and complex ideas.",
  },
  {
    key: "cefr-c2",
    cefrLevels: ["A1", "A2", "B1", "B2", "C1", "C2"],
    label: "CEFR C2",
    description:
      "Vocabulary graded A1-C2, covering all CEFR-labelled entries in our dictionary for further advanced vocabulary study.",
  },
] as const satisfies readonly WordbookDefinition[];
/**
 * Grows with the list above, and the translations in wordbook-copy.ts then have to cover the new
 * key.
 */
export type WordbookKey = (typeof wordbooks)[number]["key"];

/**
 * Made from the same list as WordbookKey, so the check at run time and the type accept the same
 * keys.
 */
export const wordbookKeySchema = z.enum(wordbooks.map(({ key }) => key));

/** The books of exams that are held in China. */
export const chinaExamWordbookKeys = ["zk", "gk", "cet4", "cet6", "tem4", "tem8", "ky"] as const;

/** Off the China site the exams of China mean nothing to a learner. */
export const wordbookVisibleOnSite = (key: string, site: "cn" | "global") =>
  site === "cn" || !chinaExamWordbookKeys.some((exam) => exam === key);
