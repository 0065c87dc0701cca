import { DomUtils, Parser, parseDocument } from "htmlparser2";
import { escapeHtml } from "@/model/escape-html";
import { atOnce, type Steps } from "./work-pace";

/** A node of a chapter's document, with just what the reader needs of it. */
export type EbookNode = {
  /** As in the document model: 9 document, 1 element, 3 text, 4 text of a CDATA section. */
  readonly nodeType: 9 | 1 | 3 | 4;
  /** An element's name without its prefix. */
  readonly name: string;
  readonly attributes: Readonly<Record<string, string>>;
  readonly parentNode: EbookNode | null;
  readonly childNodes: EbookNode[];
  /** Where the node begins and ends in the text of the whole document. */
  readonly start: number;
  end: number;
};

export type EbookMarkup = {
  /** All character data of the document, one after the other. */
  text: string;
  /** In document order. */
  elements: EbookNode[];
  textNodes: EbookNode[];
};

export type EbookSource = EbookMarkup & { root: EbookNode; body: EbookNode };

export const isEbookText = ({ nodeType }: EbookNode) => nodeType === 3 || nodeType === 4;

const none = {};
/** So much is parsed without a pause. */
const pieceLength = 8192;

/** Books name characters as HTML does, "&nbsp;" or "&mdash;". XML knows only five such names. */
export const decodeHtmlNames = (markup: string) =>
  markup.replace(/<!\[CDATA\[.*?\]\]>|&(?!(?:amp|lt|gt|quot|apos);)\w+;/gs, (found) =>
    found.startsWith("&") ? escapeHtml(DomUtils.textContent(parseDocument(found))) : found,
  );

function* parseMarkup(markup: string): Steps<EbookMarkup> {
  const texts: string[] = [];
  const elements: EbookNode[] = [];
  const textNodes: EbookNode[] = [];
  let length = 0;
  let textType: 3 | 4 = 3;
  const node = (
    nodeType: EbookNode["nodeType"],
    parentNode: EbookNode | null,
    name = "",
    attributes: Record<string, string> = none,
  ): EbookNode => ({
    nodeType,
    name,
    attributes,
    parentNode,
    childNodes: [],
    start: length,
    end: length,
  });
  const document = node(9, null);
  let parent = document;
  const parser = new Parser(
    {
      onopentag(fullName, attributes) {
        const element = node(1, parent, fullName.slice(fullName.lastIndexOf(":") + 1), attributes);
        parent.childNodes.push(element);
        elements.push(element);
        parent = element;
      },
      onclosetag() {
        parent.end = length;
        parent = parent.parentNode ?? document;
      },
      ontext(text) {
        const added = node(textType, parent);
        length += text.length;
        added.end = length;
        parent.childNodes.push(added);
        textNodes.push(added);
        texts.push(text);
      },
      oncdatastart() {
        textType = 4;
      },
      oncdataend() {
        textType = 3;
      },
    },
    { xmlMode: true },
  );
  // A document's line ends are single line feeds, whatever its file has.
  const source = decodeHtmlNames(markup).replace(/\r\n?/g, "\n");
  for (let offset = 0; offset < source.length; offset += pieceLength) {
    if (offset > 0) yield;
    parser.write(source.slice(offset, offset + pieceLength));
  }
  parser.end();

  return { text: texts.join(""), elements, textNodes };
}

/** Parses a chapter piece by piece, so that a caller with a screen to keep alive can pause between two. */
export function* parseEbookSource(xhtml: string): Steps<EbookSource> {
  const markup = yield* parseMarkup(xhtml);
  const root = markup.elements[0];
  const body = root?.childNodes.find(({ name }) => name === "body");
  if (root?.name !== "html" || !body) throw new Error("Canonical chapter has no XHTML body");
  return { ...markup, root, body };
}

export const readEbookSource = (xhtml: string) => atOnce(parseEbookSource(xhtml));
export const readEbookMarkup = (markup: string) => atOnce(parseMarkup(markup));

/** Finds the text that holds a character. Characters are asked for in order, so the search goes on where it was. */
export function textFinder(textNodes: readonly EbookNode[]) {
  let at = 0;
  return (character: number) => {
    while (at > 0 && (textNodes[at]?.start ?? 0) > character) at--;
    while ((textNodes[at]?.end ?? Number.POSITIVE_INFINITY) <= character) at++;
    const node = textNodes[at];
    if (!node) throw new Error("EPUB word has no canonical text range");
    return { node, offset: character - node.start };
  };
}
