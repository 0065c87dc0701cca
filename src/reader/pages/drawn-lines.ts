import { characterUnits, endsWord } from "./text-units";
import { cellGap } from "./visible-text";

/** How much wider than running text an element's characters are, or narrower its lines, and how much higher a line is. */
const shapes: Record<string, { wider: number; higher: number }> = {
  h1: { wider: 1.6, higher: 1.26 },
  h2: { wider: 1.42, higher: 1.2 },
  h3: { wider: 1.25, higher: 1.13 },
  blockquote: { wider: 1.08, higher: 1 },
  pre: { wider: 1.05, higher: 0.81 },
  translation: { wider: 0.9, higher: 0.78 },
};
const plainShape = { wider: 1.02, higher: 1 };

/** The room around the elements, in points: it does not grow with the text. */
const margins: Record<string, number> = { ul: 0, ol: 0, li: 5, tr: 13, pre: 28, translation: 40 };
const plainMargin = 12;
const fragmentGap = 4;
const codeUnits = 0.55;

type ReadWord = (width: number, space: number) => void;

/** What has been measured, as width and space in turn: a text repeats most of its words. */
const measured = new Map<string, number[]>();
const mostMeasured = 20_000;

function measureWord(text: string) {
  let widths = measured.get(text);
  if (!widths) {
    const found: number[] = [];
    readWords(text, (width, space) => found.push(width, space), characterUnits);
    if (measured.size === mostMeasured) measured.clear();
    measured.set(text, found);
    widths = found;
  }
  return widths;
}

/** Reads what a line can be broken between: the width of each word, and that of the space behind it. */
function eachWord(line: string, read: ReadWord, unitsOf = characterUnits) {
  if (unitsOf !== characterUnits || /^\s|\s\s/.test(line)) return readWords(line, read, unitsOf);
  const words = line.split(" ");
  const blank = characterUnits(" ");
  for (const [index, word] of words.entries()) {
    const widths = measureWord(word);
    for (let at = 0; at < widths.length; at += 2) {
      const isLast = at === widths.length - 2 && index < words.length - 1;
      read(widths[at] as number, (widths[at + 1] as number) + (isLast ? blank : 0));
    }
  }
}

function readWords(line: string, read: ReadWord, unitsOf: typeof characterUnits) {
  let width = 0;
  let space = 0;
  let isOver = false;
  for (const character of line) {
    const units = unitsOf(character);
    if (/\s/.test(character) && width > 0) space += units;
    else if (isOver) {
      read(width, space);
      width = units;
      space = 0;
    } else width += units;
    isOver = endsWord(character);
  }
  if (width > 0) read(width, space);
}

/** A word that has no room left begins the next line, so that a text needs more room than its characters do. */
function countLines(text: string, lineCapacity: number, unitsOf?: typeof characterUnits) {
  let lines = 0;
  for (const line of text.split("\n")) {
    lines++;
    let used = 0;
    const read = (width: number, space: number) => {
      if (used > 0 && used + width > lineCapacity) {
        lines++;
        used = 0;
      }
      // Only a word that is longer than a line is broken.
      lines += Math.max(0, Math.ceil(width / lineCapacity) - 1);
      used += (width % lineCapacity) + space;
    };
    eachWord(line, read, unitsOf);
  }
  return lines;
}

const sum = (numbers: number[]) => numbers.reduce((all, number) => all + number, 0);

/** What a column of a table needs: at least its longest word, at most its longest cell. */
export type TableColumn = { word: number; text: number };

/** Single words differ more in their width than lines do. */
const wordReserve = 1.3;

export function tableColumns(rows: readonly (readonly string[])[]): TableColumn[] {
  const columns: TableColumn[] = [];
  for (const row of rows) {
    for (const [index, cell] of row.entries()) {
      let { word, text } = columns[index] ?? { word: 0, text: 0 };
      let used = 0;
      eachWord(cell, (width, space) => {
        word = Math.max(word, width * wordReserve);
        used += width * wordReserve + space;
      });
      text = Math.max(text, used);
      columns[index] = { word, text };
    }
  }
  return columns;
}

/** How a table is drawn: its text in relation to running text, and the share of the width that each column has. */
export type TableShape = { scale: number; shares: number[] };

const tableScale = { most: 0.8, least: 0.6 };
const cellPadding = 0.6;

/** Gives each column room for its words, and what is left to those with more text. Nothing if words would be broken. */
export function tableShape(columns: readonly TableColumn[], lineCapacity: number): TableShape | undefined {
  const room = lineCapacity - columns.length * cellPadding;
  const least = sum(columns.map(({ word }) => word));
  const most = sum(columns.map(({ text }) => text));
  if (room * wordReserve < least * tableScale.least) return;
  const scale = Math.min(tableScale.most, Math.max(tableScale.least, room / least));
  const filled = most > least ? Math.min(1, Math.max(0, (room / scale - least) / (most - least))) : 0;
  const widths = columns.map(({ word, text }) => (word + (text - word) * filled) * scale + cellPadding);
  return { scale, shares: widths.map((width) => width / sum(widths)) };
}

type DrawnText = { tag: string; text: string; html?: string; table?: TableShape };
type Lines = { lineCapacity: number; lineHeight: number };

/** How high a text is drawn, in lines of running text. */
export function drawnLines(drawn: DrawnText, { lineCapacity, lineHeight }: Lines) {
  const { tag, text, html = `<${tag}>`, table } = drawn;
  const elements = [...html.matchAll(/<(p|h\d|li|tr|pre|blockquote|ul|ol|translation)\b/g)].map(
    ([, name = ""]) => name,
  );
  const margin = sum(elements.map((name) => margins[name] ?? plainMargin)) + fragmentGap;
  if (table) {
    const { scale, shares } = table;
    const roomOf = (index: number) => (lineCapacity * (shares[index] ?? 1) - cellPadding) / scale;
    const cells = text.split(cellGap).map((cell, index) => countLines(cell, Math.max(1, roomOf(index))));
    // A row is as high as its highest cell.
    return Math.max(...cells) * scale + margin / lineHeight;
  }
  const { wider, higher } = shapes[tag] ?? plainShape;
  // Each list stands further in than the one around it.
  const lists = elements.filter((name) => name === "ul" || name === "ol").length;
  const room = lineCapacity / wider / (1 + 0.09 * Math.min(lists, 3));
  const lines = countLines(text, room, tag === "pre" ? () => codeUnits : undefined);
  return lines * higher + margin / lineHeight;
}
