import { escapeHtml } from "@/model/escape-html";
import { renderEbookLinkedText } from "../records/ebook-linked-text";
import { type HtmlBlock, type HtmlPart, splitHtmlBlocks } from "./html-blocks";
import type { ReaderBlock } from "./reader-blocks";
import type { HtmlFragment, ReaderFragment } from "./reader-pages";
import { estimateTextUnits, fillLine, splitTextByUnits, type TextRange } from "./text-units";
import { cellGap } from "./visible-text";

/** In units: one is about the width of a Chinese character. */
export type ReaderPageLayout = { lineCapacity: number; capacity: number };

/** One of several pieces of a text that is longer than a page: which text, and what stood before the piece. */
type Piece = { of: string; gap: string };

export type WeightedFragment = {
  /** In units. */
  cost: number;
  /** How high it is drawn, in lines of running text. */
  lines: number;
  fragment: ReaderFragment;
  /** The element of an HTML fragment, which its pieces keep. */
  tag?: string;
  piece?: Piece;
  sectionId: string;
  sectionIndex: number;
};

const paragraphGap = 0.55;
const pictureLines = 7;

/**
 * How elements differ from running text: how much wider their characters are, or narrower their lines, how much higher
 * a line is, and the room that is left around them.
 */
const shapes: Record<string, { wider: number; higher: number; gap: number }> = {
  h1: { wider: 1.45, higher: 1.25, gap: 0.5 },
  h2: { wider: 1.3, higher: 1.2, gap: 0.5 },
  h3: { wider: 1.15, higher: 1.15, gap: 0.5 },
  li: { wider: 1.15, higher: 1.05, gap: 0.3 },
  blockquote: { wider: 1.1, higher: 1.1, gap: 0.5 },
  tr: { wider: 1.15, higher: 1, gap: 0.5 },
  pre: { wider: 1.05, higher: 0.8, gap: 1 },
  translation: { wider: 0.8, higher: 0.7, gap: 1 },
};
const plainShape = { wider: 1, higher: 1, gap: 0.5 };

/** The share of a page that is planned with; the rest is for lines that end early. */
export const plannedShare = 0.9;
export const pageLines = ({ lineCapacity, capacity }: ReaderPageLayout) =>
  capacity / lineCapacity / plannedShare;

const linesOf = (text: string, lineCapacity: number) =>
  Math.ceil(estimateTextUnits(text, fillLine(lineCapacity)) / lineCapacity - 0.01);

/** Short paragraphs need more room than their characters do: each begins on a line of its own. */
function drawnLines(tag: string, text: string, { lineCapacity }: ReaderPageLayout) {
  const { wider, higher, gap } = shapes[tag] ?? plainShape;
  // A row is as high as its highest cell, and its cells share the width.
  const cells = tag === "tr" ? text.split(cellGap) : [text];
  const lines = cells.map((cell) => linesOf(cell, lineCapacity / wider / cells.length));
  return Math.max(...lines) * higher + gap;
}

export const textCost = (text: string, { lineCapacity }: ReaderPageLayout) =>
  estimateTextUnits(text, fillLine(lineCapacity)) + paragraphGap * lineCapacity;

const pieceTags = new Set(["h1", "h2", "h3", "h4", "h5", "h6", "blockquote", "pre"]);

/** A piece of an element that was cut. It keeps the element's own look, not what marks single words in it. */
export function pieceHtml(tag: string, text: string, linkedText = escapeHtml(text)) {
  const element = pieceTags.has(tag) ? tag : "p";
  const content = tag === "pre" ? linkedText : linkedText.replaceAll("\n", "<br />");
  return `<${element}>${content}</${element}>`;
}

/** A book's sentence is its text; only a document's section has to be read. */
function htmlBlocks({ contentHtml, contentText, linkRanges }: ReaderBlock): HtmlBlock[] {
  if (!linkRanges) return splitHtmlBlocks(contentHtml);
  const tag = /^<(\w+)/.exec(contentHtml)?.[1] ?? "p";
  return [
    {
      text: contentText,
      parts: [{ tag, html: contentHtml, start: 0, end: contentText.length, pictures: [] }],
    },
  ];
}

type Draft = { cost: number; lines: number; tag?: string; piece?: Piece; fragment: DraftFragment };
type DraftFragment = ReaderFragment extends infer Fragment
  ? Fragment extends ReaderFragment
    ? Omit<Fragment, "id" | "blockId">
    : never
  : never;

function partDrafts(
  block: ReaderBlock,
  fragmentIndex: number,
  text: string,
  part: HtmlPart,
  layout: ReaderPageLayout,
): Draft[] {
  const { lineCapacity, capacity } = layout;
  const { tag, html, start, end, pictures } = part;
  const draft = (draftHtml: string, range: TextRange, pictureCount = 0): Draft => {
    const draftText = text.slice(range.start, range.end);
    const cost = textCost(draftText, layout) + pictureCount * pictureLines * lineCapacity;
    return {
      tag,
      cost: Math.min(capacity, Math.max(lineCapacity, cost)),
      lines: drawnLines(tag, draftText, layout) + pictureCount * pictureLines,
      fragment: { kind: "html", html: draftHtml, text: draftText, source: { fragmentIndex, ...range } },
    };
  };
  const whole = draft(html, { start, end }, pictures.length);
  const fits = whole.cost < capacity && whole.lines <= pageLines(layout);
  if (fits || (start === end && pictures.length < 2)) return [whole];

  // Pictures would be lost between the pieces of the text.
  const pictureDrafts = pictures.map((picture) => draft(picture, { start, end: start }, 1));
  const partText = text.slice(start, end);
  const limit = Math.max(3 * lineCapacity, capacity - lineCapacity);
  const pieces = splitTextByUnits(partText, limit, fillLine(lineCapacity)).map((piece, index, all) => {
    const pieceText = partText.slice(piece.start, piece.end);
    const range = { start: start + piece.start, end: start + piece.end };
    const linked = block.linkRanges && renderEbookLinkedText(pieceText, block.linkRanges, range.start);
    const gap = partText.slice(all[index - 1]?.end ?? piece.start, piece.start);
    return {
      ...draft(pieceHtml(tag, pieceText, linked), range),
      piece: { of: `${fragmentIndex}:${start}`, gap },
    };
  });
  return [...pictureDrafts, ...pieces];
}

function translationDrafts(
  { translationText, translationLinks }: ReaderBlock,
  layout: ReaderPageLayout,
): Draft[] {
  const { lineCapacity, capacity } = layout;
  const text = translationText?.replaceAll("\r\n", "\n").trim() ?? "";
  const lineBreak = (units: number) => units + lineCapacity;
  const limit = Math.max(3 * lineCapacity, capacity - 2 * lineCapacity);
  return splitTextByUnits(text, limit, lineBreak).map((position) => {
    const piece = text.slice(position.start, position.end);
    const html = translationLinks?.length
      ? renderEbookLinkedText(piece, translationLinks, position.start).replaceAll("\n", "<br />")
      : undefined;
    return {
      cost: Math.min(capacity, estimateTextUnits(piece, lineBreak) + 1.5 * lineCapacity),
      lines: drawnLines("translation", piece, layout),
      fragment: { kind: "translation", text: piece, html, position },
    };
  });
}

/** All that the block has to show, in pieces that fit on a page each. */
export function createWeightedFragments(block: ReaderBlock, layout: ReaderPageLayout): WeightedFragment[] {
  const { id: blockId, sectionId, sectionIndex, title } = block;
  const titleDrafts: Draft[] = title
    ? [
        {
          cost: estimateTextUnits(title) + 1.4 * layout.lineCapacity,
          lines: drawnLines("h1", title, layout),
          fragment: { kind: "title", text: title },
        },
      ]
    : [];
  const textDrafts = htmlBlocks(block).flatMap(({ text, parts }, fragmentIndex) =>
    parts.flatMap((part) => partDrafts(block, fragmentIndex, text, part, layout)),
  );
  return [...titleDrafts, ...textDrafts, ...translationDrafts(block, layout)].map((draft, index) => ({
    ...draft,
    sectionId,
    sectionIndex,
    fragment: { ...draft.fragment, id: `${blockId}:fragment:${index}`, blockId },
  }));
}

/** A heading, and the head of a table, say nothing at the foot of a page. */
export function standsOverNext({ fragment, tag = "" }: WeightedFragment) {
  if (tag !== "tr" || fragment.kind !== "html") return /^h\d$/.test(tag);
  return fragment.html.includes("<th") && !fragment.html.includes("<td");
}

const cutTags = new Set(["p", "blockquote", "pre"]);

/** Two pieces of one text that came to stand on the same page, as the one paragraph that they are. */
export function joinPieces(first: WeightedFragment | undefined, next: WeightedFragment) {
  const [a, b] = [first?.fragment, next.fragment];
  if (!first?.piece || first.piece.of !== next.piece?.of) return;
  if (a?.kind !== "html" || b.kind !== "html" || a.blockId !== b.blockId) return;
  const { gap } = next.piece;
  const drawnGap = first.tag === "pre" ? gap : gap.replace(/\n/g, "<br />");
  const html = a.html.replace(/<\/\w+>$/, "") + drawnGap + b.html.replace(/^<\w+>/, "");
  const source = { ...a.source, end: b.source.end };
  return { ...first, fragment: { ...a, html, text: a.text + gap + b.text, source } };
}

/** The room for text that a page still has, in units. */
export function remainingRoom(used: { cost: number; lines: number }, layout: ReaderPageLayout) {
  const { lineCapacity, capacity } = layout;
  const lines = Math.floor(pageLines(layout) - used.lines - plainShape.gap) + paragraphGap;
  return Math.min(capacity - used.cost, lines * lineCapacity);
}

/** Cuts a paragraph so that its beginning fills the page; nothing when it has to move as a whole. */
export function splitFragmentToFillPage(
  weighted: WeightedFragment,
  remaining: number,
  layout: ReaderPageLayout,
): [WeightedFragment, WeightedFragment] | undefined {
  const { fragment, tag = "" } = weighted;
  const { lineCapacity, capacity } = layout;
  if (fragment.kind !== "html" || !cutTags.has(tag) || remaining < 3 * lineCapacity) return;
  // Links and pictures are not carried into the pieces.
  if (/<(a|img)\b/i.test(fragment.html)) return;
  const { text, source } = fragment;
  const limit = Math.max(2 * lineCapacity, remaining - paragraphGap * lineCapacity);
  const [first, second] = splitTextByUnits(text, limit, fillLine(lineCapacity));
  if (!first || !second) return;
  const piece = (name: string, { start, end }: TextRange): WeightedFragment => {
    const pieceText = text.slice(start, end);
    const cut: HtmlFragment = {
      ...fragment,
      id: `${fragment.id}:${name}`,
      html: pieceHtml(tag, pieceText),
      text: pieceText,
      source: { ...source, start: source.start + start, end: source.start + end },
    };
    const cost = Math.min(capacity, textCost(pieceText, layout));
    return { ...weighted, cost, lines: drawnLines(tag, pieceText, layout), fragment: cut };
  };
  return [piece("fill", first), piece("rest", { start: second.start, end: text.length })];
}
