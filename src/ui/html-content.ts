import { DomUtils, parseDocument } from "htmlparser2";
import type { TextStyle } from "react-native";

type HtmlNode = ReturnType<typeof parseDocument>["children"][number];
export type HtmlElement = Extract<HtmlNode, { attribs: object }>;
const { isTag, isText } = DomUtils;

/** A stretch of text with one look; a link when it leads somewhere. `at` is its place in the HTML. */
export type HtmlRun = { at: number; text: string; style?: TextStyle; href?: string; linkIndex?: number };

/** What an element holds, in order: lines of text, and elements that stand on their own. */
export type HtmlContent = { at: number; runs: HtmlRun[] } | { at: number; element: HtmlElement };

/** Where in the HTML the node begins, which tells it from its neighbours. */
export const placeOf = ({ startIndex }: HtmlNode) => startIndex ?? 0;

const names = (list: string) => new Set(list.split(" "));
const ownLines = names(
  "address article aside blockquote caption center dd details div dl dt figcaption figure footer h1 h2 h3 h4 h5 h6 header hr img li main nav ol p pre section summary table tbody td tfoot th thead tr ul",
);

export type HtmlLook = {
  /** How single elements look, over the look of the text around them. */
  tagStyles: Record<string, TextStyle | undefined>;
  /** Elements that are left out with all that they hold. */
  dropped: ReadonlySet<string>;
  plainLinks?: RegExp;
};

/** Marks the item of a list whose beginning, with its number, stands elsewhere. */
export const continuedItem = "data-continued";

const standsAlone = (node: HtmlNode): node is HtmlElement =>
  isTag(node) && (ownLines.has(node.name) || node.children.some(standsAlone));

/** White space counts once, and not at all at the start of a line. */
function addText(runs: HtmlRun[], run: HtmlRun, isVerbatim: boolean) {
  const previous = runs.at(-1);
  const last = previous?.text.at(-1) ?? "\n";
  const text = isVerbatim ? run.text : run.text.replace(/[\t\n\f\r ]+/g, " ");
  const added = !isVerbatim && (last === " " || last === "\n") ? text.replace(/^ /, "") : text;
  if (!added) return;
  if (previous && previous.style === run.style && previous.linkIndex === run.linkIndex)
    previous.text += added;
  else runs.push({ ...run, text: added });
}

/** Far more than any text needs, and few enough for the small stack of a phone. */
const mostLevels = 100;

/** Whether elements stand in each other as if without end, as in a file that opens thousands and closes none. */
export function isBottomless(nodes: HtmlNode[]) {
  let level = nodes;
  for (let depth = 0; depth < mostLevels && level.length > 0; depth++)
    level = level.flatMap((node) => (isTag(node) ? node.children : []));
  return level.length > 0;
}

export function readHtml(html: string, { tagStyles, dropped, plainLinks }: HtmlLook) {
  const document = parseDocument(html, { withStartIndices: true });
  // Further on it would end the whole app, where nobody can catch it.
  if (isBottomless(document.children)) throw new Error("The elements stand too deep in each other.");
  const links = new Map<HtmlElement, number>();
  const isKept = (node: HtmlNode) => !isTag(node) || !dropped.has(node.name);
  const countLinks = (nodes: HtmlNode[]) => {
    for (const node of nodes.filter(isKept)) {
      if (!isTag(node)) continue;
      if (node.name === "a") links.set(node, links.size);
      countLinks(node.children);
    }
  };
  countLinks(document.children);

  const addRuns = (
    runs: HtmlRun[],
    nodes: HtmlNode[],
    look: Omit<HtmlRun, "at" | "text">,
    isVerbatim: boolean,
  ) => {
    for (const node of nodes.filter(isKept)) {
      if (isText(node)) addText(runs, { ...look, at: placeOf(node), text: node.data }, isVerbatim);
      if (!isTag(node)) continue;
      if (node.name === "br") {
        addText(runs, { at: placeOf(node), text: "\n" }, true);
        continue;
      }
      const { href } = node.attribs;
      const style = href && plainLinks?.test(href) ? undefined : tagStyles[node.name];
      const next = { ...look, style: style ? { ...look.style, ...style } : look.style };
      const link = node.name === "a" && href ? { href, linkIndex: links.get(node) } : undefined;
      addRuns(runs, node.children, { ...next, ...link }, isVerbatim);
    }
  };

  /** The content of an element, or of the whole text. */
  const contentOf = (parent?: HtmlElement): HtmlContent[] => {
    const content: HtmlContent[] = [];
    let line: HtmlNode[] = [];
    const endLine = () => {
      const runs: HtmlRun[] = [];
      addRuns(runs, line, {}, parent?.name === "pre");
      const last = runs.at(-1);
      if (last) last.text = last.text.trimEnd();
      const [first] = runs.filter(({ text }) => text.trim());
      if (first) content.push({ at: first.at, runs: runs.filter(({ text }) => text) });
      line = [];
    };
    for (const node of (parent ?? document).children.filter(isKept)) {
      if (!standsAlone(node)) {
        line.push(node);
        continue;
      }
      endLine();
      content.push({ at: placeOf(node), element: node });
    }
    endLine();
    return content;
  };
  return contentOf;
}

/** The elements of a name within another, not those of a table or list inside of it. */
export function elementsWithin(parent: HtmlElement, wanted: ReadonlySet<string>): HtmlElement[] {
  return parent.children.filter(isTag).flatMap((child) => {
    if (wanted.has(child.name)) return [child];
    return child.name === "table" ? [] : elementsWithin(child, wanted);
  });
}
