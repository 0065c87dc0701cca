import { readFileSync } from "node:fs";
import path from "node:path";

/** A word of a sentence that leads to a marked place of the same text. */
export type Link = { start: number; end: number; target: string };

/** One sentence with its translation; `mark` names the voice, the scene or the place that it belongs to. */
export type Line = { text: string; translation: string; mark?: string; links?: Link[] };

export type Section = { title: string; titleTranslation: string; paragraphs: Line[][] };

/**
 * Reads a text of ours: each English sentence stands on a line of its own with its Chinese below it, an empty line
 * ends the paragraph, `# ` opens a section, `@name` marks the lines that follow and `[word](#name)` links to a mark.
 */
export function readParallelText(name: string): Section[] {
  const rows = readFileSync(path.join(__dirname, "texts", `${name}.txt`), "utf8").split("\n");
  const sections: Section[] = [];
  let paragraph: Line[] = [];
  let mark: string | undefined;

  const translationBelow = (row: number) => {
    const translation = rows[row + 1]?.trim();
    if (!translation || !/\p{Script=Han}/u.test(translation))
      throw new Error(`${name}.txt, line ${row + 1}: no Chinese below "${rows[row]}"`);
    return translation;
  };

  for (let row = 0; row < rows.length; row += 1) {
    const text = rows[row]?.trim() ?? "";
    if (text === "") {
      paragraph = [];
    } else if (text.startsWith("@")) {
      mark = text.slice(1);
    } else if (text.startsWith("# ")) {
      sections.push({ title: text.slice(2), titleTranslation: translationBelow(row), paragraphs: [] });
      paragraph = [];
      row += 1;
    } else {
      if (sections.length === 0) sections.push({ title: "", titleTranslation: "", paragraphs: [] });
      if (paragraph.length === 0) sections.at(-1)?.paragraphs.push(paragraph);
      paragraph.push({ ...readLinks(text), translation: translationBelow(row), ...(mark && { mark }) });
      row += 1;
    }
  }
  return sections;
}

function readLinks(source: string): Pick<Line, "text" | "links"> {
  const links: Link[] = [];
  let text = "";
  let rest = 0;
  for (const match of source.matchAll(/\[(.+?)\]\(#(.+?)\)/g)) {
    const [whole, word = "", target = ""] = match;
    text += source.slice(rest, match.index);
    links.push({ start: text.length, end: text.length + word.length, target });
    text += word;
    rest = match.index + whole.length;
  }
  return { text: text + source.slice(rest), ...(links.length > 0 && { links }) };
}

/** Straight quotation marks are easier to type; printed text has curly ones. None changes the length of a text. */
const curl = (text: string) =>
  text
    .replace(/(^|[\s([“‘])"/g, "$1“")
    .replaceAll('"', "”")
    .replace(/(^|[\s([“‘])'/g, "$1‘")
    .replaceAll("'", "’");

export const withPrintedQuotes = (sections: Section[]): Section[] =>
  sections.map((section) => ({
    ...section,
    title: curl(section.title),
    paragraphs: section.paragraphs.map((lines) => lines.map((line) => ({ ...line, text: curl(line.text) }))),
  }));

const sentences = new Intl.Segmenter("en", { granularity: "sentence" });

/** Readers cut a paragraph into sentences themselves; a translation is found again only where they cut as we do. */
export function checkSentences(name: string, sections: Section[]) {
  for (const paragraph of sections.flatMap((section) => section.paragraphs)) {
    const ours = paragraph.map((line) => line.text);
    const cut = [...sentences.segment(ours.join(" "))].map(({ segment }) => segment.trim());
    const other = cut.findIndex((sentence, index) => sentence !== ours[index]);
    if (other >= 0) throw new Error(`${name}.txt: "${ours[other]}" would be cut as "${cut[other]}"`);
  }
}

export const countWords = (sections: Section[]) =>
  sections
    .flatMap((section) => section.paragraphs.flat())
    .reduce((sum, line) => sum + line.text.split(/\s+/).length, 0);
