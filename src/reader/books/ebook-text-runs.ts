/*
 * Cuts a chapter's body into runs of inline content, each tied to the block that contains it. A
 * recursive walk hands text, protected elements and link edges to one shared current run, and
 * clearing that run forces the next entry to begin a new one. Runs without visible text of their
 * own are dropped at the end.
 */
import { type EbookNode, type EbookSource, isEbookText } from "./ebook-source";

const blockNames = new Set(
  "body div section article p h1 h2 h3 h4 h5 h6 li td th dt dd blockquote figcaption".split(" "),
);
const excludedNames = new Set("script style pre audio video rt rp".split(" "));
const protectedNames = new Set("svg math code img br ruby".split(" "));

type LinkEdge = { element: EbookNode; edge: "open" | "close" };
export type EbookTextRun = { container: EbookNode; nodes: (EbookNode | LinkEdge)[] };

/** Whether translation carries the element over as it is. */
export function isProtectedEbookInline({ name, attributes }: EbookNode) {
  if (protectedNames.has(name)) return true;
  return Object.entries(attributes).some(
    ([attribute, value]) => /:type$/.test(attribute) && value.split(/\s+/).includes("noteref"),
  );
}

export const isEbookBlock = ({ name }: EbookNode) => blockNames.has(name);

const isExcluded = ({ name }: EbookNode) => excludedNames.has(name);

/**
 * Excluded children count as blocks too, since they also break a run; a link around one could not
 * keep both its edges in the same run.
 */
const holdsBlocks = (element: EbookNode): boolean =>
  element.childNodes.some(
    (child) =>
      child.nodeType === 1 &&
      (blockNames.has(child.name) ||
        (isExcluded(child) && !isProtectedEbookInline(child)) ||
        holdsBlocks(child)),
  );

/** The chapter's text in pieces that each belong to one block. Sentences never cross from one to the next. */
export function ebookTextRuns({ body, text }: EbookSource) {
  const runs: EbookTextRun[] = [];
  let current: EbookTextRun | undefined;
  const add = (container: EbookNode, entry: EbookTextRun["nodes"][number]) => {
    // A container can own several runs: "<div>a<p>b</p>c</div>" gives "a" and "c" separate runs,
    // both with the div.
    if (current?.container !== container) {
      current = { container, nodes: [] };
      runs.push(current);
    }
    current.nodes.push(entry);
  };

  function walk(element: EbookNode, container: EbookNode) {
    for (const child of element.childNodes) {
      // Protected elements are tested before excluded ones and added whole, without a walk through
      // their children.
      if (isEbookText(child) || isProtectedEbookInline(child)) add(container, child);
      else if (isExcluded(child)) current = undefined;
      else if (blockNames.has(child.name) || (child.name === "a" && holdsBlocks(child))) {
        current = undefined;
        walk(child, child);
        current = undefined;
      } else if (child.name === "a") {
        add(container, { element: child, edge: "open" });
        walk(child, container);
        add(container, { element: child, edge: "close" });
      } else walk(child, container);
    }
  }

  walk(body, body);
  // Link edges and protected elements alone do not keep a run; it needs a text node that is not
  // blank.
  return runs.filter(({ nodes }) =>
    nodes.some((node) => "nodeType" in node && isEbookText(node) && text.slice(node.start, node.end).trim()),
  );
}
