import { DomUtils, parseDocument } from "htmlparser2";
import { VisibleText } from "./visible-text";

type ChildNode = ReturnType<typeof parseDocument>["children"][number];
type Element = Extract<ChildNode, { attribs: object }>;
const { getOuterHTML, isTag, isText } = DomUtils;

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
  html: string;
  /** Its range in the text of the block. */
  start: number;
  end: number;
  /** The pictures in it, each as HTML. */
  pictures: string[];
};
export type HtmlBlock = { text: string; parts: HtmlPart[] };

type Seen = {
  pictures: Element[];
  links: number[];
  rows: { element: Element; start: number; end: number }[];
};

const isDropped = (node: ChildNode) => isTag(node) && droppedElements.has(node.name);

function read(nodes: ChildNode[], into: VisibleText, seen: Seen, rowName?: string, verbatim = false) {
  for (const node of nodes) {
    if (isText(node)) verbatim ? into.addVerbatim(node.data) : into.add(node.data);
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
    if (isRow) seen.rows.push({ element: node, start, end: Math.max(start, into.text.length) });
    if (name === "td" || name === "th") into.endCell();
    if (onOwnLines) into.endLine();
  }
}

function readText(nodes: ChildNode[], rowName?: string) {
  const into = new VisibleText();
  const seen: Seen = { pictures: [], links: [], rows: [] };
  read(nodes, into, seen, rowName);
  return { ...seen, text: into.text.trimEnd() };
}

const toHtml = (nodes: ChildNode | ChildNode[]) => getOuterHTML(nodes, { encodeEntities: "utf8" });

/** A list is cut between its items and a table between its rows, so that neither has to fit on one page. */
function rowParts(list: Element, rows: Seen["rows"]): HtmlPart[] {
  const first = Number.parseInt(list.attribs.start ?? "", 10) || 1;
  return rows.map(({ element, start, end }, index) => {
    const opening = list.name === "ol" ? `<ol start="${first + index}">` : `<${list.name}>`;
    const { pictures } = readText([element]);
    const html = `${opening}${toHtml(element)}</${list.name}>`;
    return { tag: element.name, html, start, end, pictures: pictures.map(toHtml) };
  });
}

function blockOf(element: Element): HtmlBlock {
  const { text, rows, pictures } = readText([element], rowElements[element.name]);
  // What stands beside the rows, such as a table's caption, would be lost between them.
  const isRows = rows.every(({ start }, index) => !text.slice(rows[index - 1]?.end ?? 0, start).trim());
  if (rows.length > 0 && isRows) return { text, parts: rowParts(element, rows) };
  const whole = { tag: element.name, html: toHtml(element), start: 0, end: text.length };
  return { text, parts: [{ ...whole, pictures: pictures.map(toHtml) }] };
}

/** The blocks of a section in their order. */
export function splitHtmlBlocks(html: string): HtmlBlock[] {
  const blocks: HtmlBlock[] = [];
  let loose: ChildNode[] = [];
  const endLoose = () => {
    const { text } = readText(loose);
    if (text) {
      const part = { tag: "p", html: `<p>${toHtml(loose)}</p>`, start: 0, end: text.length, pictures: [] };
      blocks.push({ text, parts: [part] });
    }
    loose = [];
  };
  const collect = (nodes: ChildNode[]) => {
    for (const node of nodes) {
      if (isDropped(node)) continue;
      if (isTag(node) && blockElements.has(node.name)) {
        endLoose();
        blocks.push(blockOf(node));
      } else if (isTag(node) && (lineElements.has(node.name) || holdsBlock(node))) {
        endLoose();
        collect(node.children);
        endLoose();
      } else loose.push(node);
    }
  };
  collect(parseDocument(html).children);
  endLoose();
  return blocks;
}

const holdsBlock = ({ children }: Element): boolean =>
  children.some((child) => isTag(child) && (blockElements.has(child.name) || holdsBlock(child)));

/** The text that is seen, and where in it each link begins. */
export const readHtmlText = (html: string) => readText(parseDocument(html).children);
