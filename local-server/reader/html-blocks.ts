/*
 * Walks parsed HTML in document order and collects text in one shared run, which is closed into a
 * block wherever a heading or container opens or closes.
 */
import { parseDocument } from "htmlparser2";
import { normalizeDocumentText } from "../../src/reader/records/document-text";

type Node = ReturnType<typeof parseDocument>["children"][number];

const headings = new Set(["h1", "h2", "h3", "h4", "h5", "h6"]);
const containers = new Set(
  "address article aside blockquote dd div dl dt figcaption figure footer header hr li main nav ol p pre section table tbody td tfoot th thead tr ul".split(
    " ",
  ),
);
const unseen = new Set(["head", "iframe", "noscript", "script", "style", "template"]);

export type TextBlock = { isHeading: boolean; text: string };

/** The texts of an HTML passage, one for each heading, paragraph, item or cell, as far as something can be read there. */
export function textBlocksOf(html: string): TextBlock[] {
  const blocks: TextBlock[] = [];
  let run = "";
  const end = (isHeading = false) => {
    // A run with nothing left after normalizing yields no block, so nested containers leave no
    // empty ones.
    const text = normalizeDocumentText(run);
    if (text) blocks.push({ isHeading, text });
    run = "";
  };
  const walk = (node: Node) => {
    if (node.type === "text") run += node.data;
    if (!("children" in node)) return;
    const name = "name" in node ? node.name : "";
    if (unseen.has(name)) return;
    // Keeps the words on both sides of a line break apart without ending the block.
    if (name === "br") run += " ";
    const isHeading = headings.has(name);
    const isBlock = isHeading || containers.has(name);
    // Text in front of an inner block stands alone: "<li>a<p>b</p></li>" gives "a" and "b".
    if (isBlock) end();
    for (const child of node.children) walk(child);
    if (isBlock) end(isHeading);
  };
  for (const node of parseDocument(html).children) walk(node);
  end();
  return blocks;
}
