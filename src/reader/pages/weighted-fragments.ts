import type { TextRange } from "@/model/sentence-spans";
import { renderEbookLinkedText } from "../records/ebook-linked-text";
import { drawnLines, type TableShape, tableShape } from "./drawn-lines";
import { type HtmlBlock, type HtmlPart, splitHtmlBlocks } from "./html-blocks";
import type { ReaderBlock } from "./reader-blocks";
import type { HtmlFragment, ReaderFragment } from "./reader-pages";
import { estimateTextUnits, fillLine, splitTextByUnits } from "./text-units";

/** In units: one is about the width of a Chinese character. */
export type ReaderPageLayout = {
  lineCapacity: number;
  capacity: number;
  /** In points, as the system draws it. */
  lineHeight: number;
};

type CutHtml = Pick<HtmlFragment, "kind" | "html" | "text" | "source" | "element">;

export type WeightedFragment = {
  /** In units. */
  cost: number;
  /** How high it is drawn, in lines of running text. */
  lines: number;
  fragment: ReaderFragment;
  /** The element of an HTML fragment. */
  tag?: string;
  /** Any piece of the element that the fragment shows, or is a piece of itself. */
  cut?: (piece: TextRange) => CutHtml;
  sectionId: string;
  sectionIndex: number;
};

const paragraphGap = 0.55;
const pictureLines = 7;
/** In points, with the room around it. */
const pictureHeight = 264;

/** The share of a page that is planned with; the rest is for lines that end early. */
export const plannedShare = 0.9;
export const pageLines = ({ lineCapacity, capacity }: ReaderPageLayout) =>
  capacity / lineCapacity / plannedShare;

const textCost = (text: string, { lineCapacity }: ReaderPageLayout) =>
  estimateTextUnits(text, fillLine(lineCapacity)) + paragraphGap * lineCapacity;

/** A book's sentence is its text; only a document's section has to be read. */
function htmlBlocks(block: ReaderBlock): Iterable<HtmlBlock> {
  const { contentText, linkRanges, isHeading } = block;
  if (!linkRanges) return splitHtmlBlocks(block.contentHtml, contentText);
  const tag = isHeading ? "h2" : "p";
  const cut = ({ start, end }: TextRange) => {
    const piece = renderEbookLinkedText(contentText.slice(start, end), linkRanges, start);
    return `<${tag}>${piece.replaceAll("\n", "<br />")}</${tag}>`;
  };
  const whole = { start: 0, end: contentText.length };
  return [{ text: contentText, parts: [{ tag, ...whole, pictures: [], cut }] }];
}

const holdsProgram = (html: string) => /<pre\b/i.test(html);

type Draft = Pick<WeightedFragment, "cost" | "lines" | "tag" | "cut"> & { fragment: DraftFragment };
type DraftFragment = ReaderFragment extends infer Fragment
  ? Fragment extends ReaderFragment
    ? Omit<Fragment, "id" | "blockId">
    : never
  : never;

function partDrafts(fragmentIndex: number, text: string, part: HtmlPart, layout: ReaderPageLayout): Draft[] {
  const { lineCapacity, capacity } = layout;
  const { tag, start, end, pictures, columns } = part;
  const table = columns && tableShape(columns, lineCapacity);
  const element = { text, start, end };
  const show = (range: TextRange, html?: string): CutHtml => ({
    kind: "html",
    text: text.slice(range.start, range.end),
    source: { fragmentIndex, ...range },
    element,
    // Written when the page is drawn: most pages of a long text never are.
    get html() {
      return html ?? part.cut(range);
    },
  });
  const cut = (range: TextRange) => show(range);
  const draft = (fragment: CutHtml, pictureCount = 0, asTable?: TableShape): Draft => {
    const cost = textCost(fragment.text, layout) + pictureCount * pictureLines * lineCapacity;
    const picturesHeight = (pictureCount * pictureHeight) / layout.lineHeight;
    const html = part.html && fragment.html;
    return {
      tag,
      cost: Math.min(capacity, Math.max(lineCapacity, cost)),
      lines: drawnLines({ tag, text: fragment.text, html, table: asTable }, layout) + picturesHeight,
      fragment: Object.assign(fragment, { tableScale: asTable?.scale }),
    };
  };
  const asParagraph = columns && !table && part.asParagraph?.();
  const wholeHtml = table && part.html ? withColumns(part.html, table) : asParagraph || part.html;
  const whole = draft(show({ start, end }, wholeHtml), pictures.length, table);
  const fits = whole.cost < capacity && whole.lines <= pageLines(layout);
  if (fits || (start === end && pictures.length < 2)) return [{ ...whole, cut }];

  // Pictures would be lost between the pieces of the text.
  const pictureDrafts = pictures.map((picture) => draft(show({ start, end: start }, picture), 1));
  const options = { lineBreak: fillLine(lineCapacity), isProgram: holdsProgram(part.html ?? "") };
  const pieces = (limit: number): Draft[] => {
    const drafts = splitTextByUnits(text.slice(start, end), limit, options).map((piece) => ({
      ...draft(cut({ start: start + piece.start, end: start + piece.end })),
      cut,
    }));
    const isTooHigh = limit > 3 * lineCapacity && drafts.some(({ lines }) => lines > pageLines(layout));
    return isTooHigh ? pieces(limit - lineCapacity) : drafts;
  };
  return [...pictureDrafts, ...pieces(Math.max(3 * lineCapacity, capacity - lineCapacity))];
}

/** Each row is a table of its own, whose columns have to stand below those of the row before. */
const withColumns = (html: string, { shares }: TableShape) =>
  html.replace(">", `>${shares.map((share) => `<col width="${Math.round(share * 100)}%">`).join("")}`);

function translationDrafts(
  { translationText, translationLinks }: ReaderBlock,
  layout: ReaderPageLayout,
): Draft[] {
  const { lineCapacity, capacity } = layout;
  const text = translationText?.replaceAll("\r\n", "\n").trim() ?? "";
  const lineBreak = (units: number) => units + lineCapacity;
  const limit = Math.max(3 * lineCapacity, capacity - 2 * lineCapacity);
  return splitTextByUnits(text, limit, { lineBreak }).map((position) => {
    const piece = text.slice(position.start, position.end);
    const html = translationLinks?.length
      ? renderEbookLinkedText(piece, translationLinks, position.start).replaceAll("\n", "<br />")
      : undefined;
    return {
      cost: Math.min(capacity, estimateTextUnits(piece, lineBreak) + 1.5 * lineCapacity),
      lines: drawnLines({ tag: "translation", text: piece }, layout),
      fragment: { kind: "translation", text: piece, html, position },
    };
  });
}

function* drafts(block: ReaderBlock, layout: ReaderPageLayout, titled: boolean): Generator<Draft> {
  const { title } = block;
  if (title && titled)
    yield {
      cost: estimateTextUnits(title) + 1.4 * layout.lineCapacity,
      lines: drawnLines({ tag: "h1", text: title }, layout),
      fragment: { kind: "title", text: title },
    };
  let fragmentIndex = 0;
  for (const { text, parts } of htmlBlocks(block)) {
    for (const part of parts) yield* partDrafts(fragmentIndex, text, part, layout);
    fragmentIndex++;
  }
  yield* translationDrafts(block, layout);
}

/** All that the block has to show, in pieces that fit on a page each. */
export function* createWeightedFragments(
  block: ReaderBlock,
  layout: ReaderPageLayout,
  titled = true,
): Generator<WeightedFragment> {
  const { id: blockId, sectionId, sectionIndex } = block;
  let index = 0;
  for (const draft of drafts(block, layout, titled)) {
    const fragment = Object.assign(draft.fragment, { id: `${blockId}:fragment:${index++}`, blockId });
    yield { ...draft, sectionId, sectionIndex, fragment };
  }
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
  if (!first?.cut || first.cut !== next.cut || a?.kind !== "html" || b.kind !== "html") return;
  return { ...first, fragment: { ...a, ...first.cut({ start: a.source.start, end: b.source.end }) } };
}

/** What a page has used, or still has. */
export type PageRoom = { cost: number; lines: number };

/**
 * Cuts a paragraph so that its beginning fills the page; nothing when it has to move as a whole. Below a heading that
 * would stand alone nearly everything is cut.
 */
export function splitFragmentToFillPage(
  weighted: WeightedFragment,
  remaining: PageRoom,
  layout: ReaderPageLayout,
  isBelowHeading = false,
): [WeightedFragment, WeightedFragment] | undefined {
  const { fragment, tag = "", cut } = weighted;
  const { lineCapacity, capacity } = layout;
  if (!cut || fragment.kind !== "html" || !(cutTags.has(tag) || (isBelowHeading && tag === "li"))) return;
  // A link stays on one page with the words around it, and a picture has no place in a piece.
  const { html, text, source } = fragment;
  if ((isBelowHeading ? /<img\b/i : /<(a|img)\b/i).test(html)) return;
  const piece = (name: string, { start, end }: TextRange): WeightedFragment => {
    const shown = cut({ start: source.start + start, end: source.start + end });
    const cost = Math.min(capacity, textCost(shown.text, layout));
    const lines = drawnLines({ tag, ...shown }, layout);
    return { ...weighted, cost, lines, fragment: { ...fragment, ...shown, id: `${fragment.id}:${name}` } };
  };
  const options = { lineBreak: fillLine(lineCapacity), most: 2, isProgram: holdsProgram(html) };
  const fewestLines = isBelowHeading ? 2 : 3;
  for (
    let room = Math.min(remaining.cost, remaining.lines * lineCapacity);
    room >= fewestLines * lineCapacity;
    room -= lineCapacity
  ) {
    const limit = Math.max(2 * lineCapacity, room - paragraphGap * lineCapacity);
    const [first, second] = splitTextByUnits(text, limit, options);
    // Of a line of program text that has no room left, nothing stays here.
    if (options.isProgram && second && text[second.start - 1] !== "\n") return;
    const filling = first && second && piece("fill", first);
    if (filling && filling.lines <= remaining.lines)
      return [filling, piece("rest", { start: second.start, end: text.length })];
  }
}
