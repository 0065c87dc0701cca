import { DomUtils, parseDocument } from "htmlparser2";
import { escapeHtml } from "@/model/escape-html";
import type { TextRange } from "@/model/sentence-spans";
import { continuedItem, isBottomless } from "@/ui/html-content";
import { type TableColumn, tableColumns } from "./drawn-lines";
import { cellGap, VisibleText } from "./visible-text";

type ChildNode = ReturnType<typeof parseDocument>["children"][number];
type Element = Extract<ChildNode, { attribs: object }>;
const { existsOne, getOuterHTML, isTag, isText } = DomUtils;

const names = (list: string) => new Set(list.split(" "));

/** Elements that never reach a page, with all that they hold: a document's text comes from anywhere. */
export const droppedElements = names("script style iframe object embed form input");

/** What a text is made of. Whatever stands between them is a paragraph of its own. */
const blockElements = names("h1 h2 h3 h4 h5 h6 p blockquote pre ul ol figure table img hr");
/** Elements whose text stands on lines of its own. */
const lineElements = names(
  "h1 h2 h3 h4 h5 h6 p blockquote pre ul ol li figure figcaption table caption tr hr div section article dl dt dd",
);
const rowElements: Record<string, string> = { ul: "li", ol: "li", table: "tr" };

/** What may stand on a page of its own: all of a block, an item of a list, or a row of a table. */
export type HtmlPart = {
  /** The element that gives it its look. */
  tag: string;
  /** Absent for running text, of which any piece can be cut. */
  html?: string;
  /** Its range in the text of the block. */
  start: number;
  end: number;
  /** The pictures in it, each as HTML. */
  pictures: string[];
  /** What the columns of its table need, for a row. */
  columns?: TableColumn[];
  /** The row as a paragraph, for a page without room for its table. */
  asParagraph?: () => string;
  /** A piece of it as HTML, by its range in the text of the block. */
  cut: (piece: TextRange) => string;
};
export type HtmlBlock = { text: string; parts: HtmlPart[] };

type Seen = {
  /** Where in the text each node stands. */
  places: Map<ChildNode, TextRange>;
  pictures: Element[];
  links: number[];
  rows: { element: Element; start: number; end: number }[];
};

const firstNumber = (list: Element) => Number.parseInt(list.attribs.start ?? "", 10) || 1;

const isDropped = (node: ChildNode) => isTag(node) && droppedElements.has(node.name);

function read(nodes: ChildNode[], into: VisibleText, seen: Seen, rowName?: string, verbatim = false) {
  for (const node of nodes) {
    const before = into.next;
    if (isText(node)) verbatim ? into.addVerbatim(node.data) : into.add(node.data);
    seen.places.set(node, { start: before, end: into.next });
    if (!isTag(node) || isDropped(node)) continue;
    const { name } = node;
    const onOwnLines = lineElements.has(name);
    if (onOwnLines) into.endLine();
    if (name === "br") into.breakLine();
    if (name === "img") seen.pictures.push(node);
    if (name === "a") seen.links.push(into.next);
    const start = into.next;
    const isRow = name === rowName;
    // A list within an item belongs to that item.
    read(node.children, into, seen, isRow ? undefined : rowName, verbatim || name === "pre");
    const place = { start, end: Math.max(start, into.text.length) };
    seen.places.set(node, place);
    if (isRow) seen.rows.push({ element: node, ...place });
    if (name === "td" || name === "th") into.endCell();
    if (onOwnLines) into.endLine();
  }
}

function readText(nodes: ChildNode[], rowName?: string) {
  const into = new VisibleText();
  const seen: Seen = { places: new Map(), pictures: [], links: [], rows: [] };
  read(nodes, into, seen, rowName);
  return { ...seen, text: into.text.trimEnd() };
}

const toHtml = (nodes: ChildNode | ChildNode[]) => getOuterHTML(nodes, { encodeEntities: "utf8" });

/** Cuts the text of nodes anywhere. What marks single words of it stays, and so do the elements around them. */
function createCutter(nodes: ChildNode[], { places, text }: { places: Seen["places"]; text: string }) {
  const endOf = (node?: ChildNode) => (node && places.get(node)?.end) ?? 0;
  const draw = (node: ChildNode, piece: TextRange): string => {
    const place = places.get(node);
    if (!place || place.end <= piece.start || place.start >= piece.end) return "";
    if (!isTag(node) || node.name === "table") {
      const words = escapeHtml(
        text.slice(Math.max(place.start, piece.start), Math.min(place.end, piece.end)),
      );
      // A row that is longer than a page goes on as running text.
      return isTag(node) ? `<p>${words.replaceAll("\n", "<br>")}</p>` : words;
    }
    const { name, attribs, children } = node;
    if (name === "br") return "<br>";
    const content = drawAll(children, piece);
    if (!content) return "";
    const marks = { ...attribs };
    if (name === "li" && place.start < piece.start) marks[continuedItem] = "";
    if (name === "ol") {
      const isBefore = (child: ChildNode) => isTag(child) && endOf(child) <= piece.start;
      marks.start = String(firstNumber(node) + children.filter(isBefore).length);
    }
    const written = Object.entries(marks).map(([key, value]) => ` ${key}="${escapeHtml(value)}"`);
    return `<${name}${written.join("")}>${content}</${name}>`;
  };
  const drawAll = (siblings: ChildNode[], piece: TextRange) => {
    // A paragraph can be a whole book, and has to be cut as often as it has pages.
    let [first, after] = [0, siblings.length];
    while (first < after) {
      const middle = (first + after) >> 1;
      if (endOf(siblings[middle]) <= piece.start) first = middle + 1;
      else after = middle;
    }
    let content = "";
    for (let index = first; index < siblings.length; index++) {
      const node = siblings[index] as ChildNode;
      if ((places.get(node)?.start ?? 0) >= piece.end) break;
      content += draw(node, piece);
    }
    return content;
  };
  return (piece: TextRange) => drawAll(nodes, piece);
}

/** An empty cell is marked, or those behind it would seem to belong to other columns. */
function rowParagraph({ children }: Element) {
  const cells = children.filter(isTag).map((cell) => {
    const content = toHtml(cell.children).trim() || "–";
    return cell.name === "th" ? `<b>${content}</b>` : content;
  });
  return `<p>${cells.join(cellGap)}</p>`;
}

/** A list is cut between its items and a table between its rows, so that neither has to fit on one page. */
function rowParts(
  list: Element,
  { rows, text, places }: ReturnType<typeof readText>,
  cut: HtmlPart["cut"],
): HtmlPart[] {
  const first = firstNumber(list);
  const textOf = (cell: ChildNode) => text.slice(places.get(cell)?.start, places.get(cell)?.end);
  const isGrid = list.name === "table" && !existsOne(({ attribs }) => "colspan" in attribs, list.children);
  const columns = isGrid
    ? tableColumns(rows.map(({ element }) => element.children.filter(isTag).map(textOf)))
    : undefined;
  return rows.map(({ element, ...place }, index) => {
    const opening = list.name === "ol" ? `<ol start="${first + index}">` : `<${list.name}>`;
    const { pictures } = readText([element]);
    const html = `${opening}${toHtml(element)}</${list.name}>`;
    // Rows stand closer to each other than to what comes after them.
    const distance = index === rows.length - 1 && !html.includes("<p") ? "<p></p>" : "";
    return {
      ...place,
      tag: element.name,
      html: html + distance,
      pictures: pictures.map(toHtml),
      columns,
      asParagraph: () => rowParagraph(element),
      cut,
    };
  });
}

function blockOf(element: Element): HtmlBlock {
  const seen = readText([element], rowElements[element.name]);
  const { text, rows, pictures } = seen;
  const cut = createCutter([element], seen);
  // What stands beside the rows, such as a table's caption, would be lost between them.
  const isRows = rows.every(({ start }, index) => !text.slice(rows[index - 1]?.end ?? 0, start).trim());
  if (rows.length > 0 && isRows) return { text, parts: rowParts(element, seen, cut) };
  const whole = { tag: element.name, html: toHtml(element), start: 0, end: text.length };
  return { text, parts: [{ ...whole, pictures: pictures.map(toHtml), cut }] };
}

const plainHtml = (text: string) =>
  `<p>${escapeHtml(text)
    .replace(/\n{2,}/g, "</p><p>")
    .replaceAll("\n", "<br>")}</p>`;

/** Running text between the blocks, as a paragraph of its own; nothing when there is none. */
function looseBlocks(nodes: ChildNode[]): HtmlBlock[] {
  const seen = readText(nodes);
  const { text } = seen;
  if (!text) return [];
  const cutLoose = createCutter(nodes, seen);
  const cut = (piece: TextRange) => `<p>${cutLoose(piece)}</p>`;
  const html = `<p>${toHtml(nodes)}</p>`;
  return [{ text, parts: [{ tag: "p", html, start: 0, end: text.length, pictures: [], cut }] }];
}

function* blocksOf(nodes: ChildNode[]): Generator<HtmlBlock> {
  let loose: ChildNode[] = [];
  for (const node of nodes) {
    if (isDropped(node)) continue;
    const isBlock = isTag(node) && blockElements.has(node.name);
    if (!isBlock && !(isTag(node) && (lineElements.has(node.name) || holdsBlock(node)))) {
      loose.push(node);
      continue;
    }
    yield* looseBlocks(loose);
    loose = [];
    if (isBlock) yield blockOf(node);
    else yield* blocksOf(node.children);
  }
  yield* looseBlocks(loose);
}

/** The blocks of a section in their order. Its plain text stands in for elements that nobody can draw. */
export function splitHtmlBlocks(html: string, plainText = ""): Iterable<HtmlBlock> {
  const { children } = parseDocument(html);
  return isBottomless(children) ? splitHtmlBlocks(plainHtml(plainText)) : blocksOf(children);
}

const holdsBlock = ({ children }: Element): boolean =>
  children.some((child) => isTag(child) && (blockElements.has(child.name) || holdsBlock(child)));

/** The text that is seen, and where in it each link begins. */
export const readHtmlText = (html: string) => readText(parseDocument(html).children);
