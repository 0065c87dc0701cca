// Not run by the app: how the server cuts a chapter into sentences.

import { splitSentenceSpans } from "@/model/sentence-spans";
import type { EbookCue, EbookProtectedMarker } from "@/reader/records/ebook-records";
import { ebookChecksum, normalizeEbookText } from "@/reader/records/ebook-text";
import { localEbookParts } from "./ebook-cfi";
import { type EbookBoundary, EbookCfiIndex } from "./ebook-cfi-index";
import { type EbookNode, type EbookSource, isEbookText } from "./ebook-source";
import { type EbookTextRun, ebookTextRuns } from "./ebook-text-runs";

/** Stands for a protected element while sentences are cut. */
const placeholder = "\uFFFC";

/** A run's text with the place of each character in the document. */
type MappedText = {
  /**
   * White space is collapsed to single spaces, with none at either end, and each protected element
   * is one placeholder.
   */
  text: string;
  /**
   * Both lists have one entry for each UTF-16 unit of the text, so an index into the text is an
   * index into them too. An end lies behind its character.
   */
  starts: EbookBoundary[];
  ends: EbookBoundary[];
  /**
   * By the index of the placeholder in the text.
   */
  protectedNodes: Map<number, EbookNode>;
  /**
   * Offsets in the text, the end exclusive. It may lie one past the text when a space at the end
   * was cut off.
   */
  links: { element: EbookNode; start: number; end: number }[];
};

/**
 * The texts within a node in document order. Empty ones are left out, so that the first and last
 * can serve as boundaries around real characters.
 */
function textsOf(node: EbookNode): EbookNode[] {
  if (isEbookText(node)) return node.end > node.start ? [node] : [];
  return node.childNodes.flatMap(textsOf);
}

export function mappedEbookText(nodes: EbookTextRun["nodes"], source: EbookSource): MappedText {
  const mapped: MappedText = { text: "", starts: [], ends: [], protectedNodes: new Map(), links: [] };
  const openLinks = new Map<EbookNode, number>();
  // Takes exactly one unit at a time. A longer one would shift the text against its two lists of
  // boundaries.
  const append = (unit: string, start: EbookBoundary, end: EbookBoundary) => {
    mapped.text += unit;
    mapped.starts.push(start);
    mapped.ends.push(end);
  };
  for (const entry of nodes) {
    if ("edge" in entry) {
      const { element, edge } = entry;
      // Holds the length of the text when the link was opened, which is the index of the first
      // character inside it.
      const start = openLinks.get(element);
      if (edge === "open") openLinks.set(element, mapped.text.length);
      else if (start === undefined) throw new Error("Unbalanced source link");
      else mapped.links.push({ element, start, end: mapped.text.length });
    } else if (isEbookText(entry)) {
      for (let offset = 0; offset < entry.end - entry.start; offset++) {
        const unit = source.text.charAt(entry.start + offset);
        const end = { node: entry, offset: offset + 1 };
        // A run of white space becomes one space that covers all of it, even across nodes. In "a",
        // space, line break, space, "b" the space starts at offset 1, and its end moves from 2 to
        // 4. White space before the first character is dropped.
        if (!/\s/.test(unit)) append(unit, { node: entry, offset }, end);
        else if (mapped.text.endsWith(" ")) mapped.ends[mapped.ends.length - 1] = end;
        else if (mapped.text) append(" ", { node: entry, offset }, end);
      }
    } else {
      const texts = textsOf(entry);
      // An element without text is its own boundary, at offset 0.
      const [first, last] = [texts[0] ?? entry, texts.at(-1) ?? entry];
      // Must come before the append, while the length is still the index that the placeholder is
      // about to get.
      mapped.protectedNodes.set(mapped.text.length, entry);
      append(
        placeholder,
        { node: first, offset: 0 },
        { node: last, offset: isEbookText(last) ? last.end - last.start : 0 },
      );
    }
  }
  // One space at most can stand here, since runs are collapsed. Its boundaries go with it to keep
  // the lists as long as the text.
  if (mapped.text.endsWith(" ")) {
    mapped.text = mapped.text.slice(0, -1);
    mapped.starts.pop();
    mapped.ends.pop();
  }
  return mapped;
}

/** What a reader sees between two places. A line break separates words like a space. */
function visibleText({ text }: EbookSource, breaks: readonly number[], start: number, end: number) {
  // Reads the document and not the mapped text, so a protected element shows its words and not the
  // placeholder. The breaks must be in ascending order. With a break at 3, "onetwo" becomes "one
  // two"; one at the very start or end adds nothing.
  let visible = "";
  let from = start;
  for (const at of breaks) {
    if (at <= from || at >= end) continue;
    visible += `${text.slice(from, at)} `;
    from = at;
  }
  return normalizeEbookText(visible + text.slice(from, end));
}

/**
 * Only the container itself counts: a paragraph within a list item is a paragraph.
 */
function kindOf({ name }: EbookNode): EbookCue["kind"] {
  if (/^h[1-6]$/.test(name)) return "heading";
  if (name === "a") return "link";
  if (name === "td" || name === "th") return "table";
  return name === "li" ? "list" : "paragraph";
}

/**
 * The text as it was cut, with placeholders, and its index in the mapped text.
 */
type Sentence = { text: string; start: number };

/** The sentence with a marker for each protected element and each end of a link, in the order in which they stand. */
function translationInput(
  { links, protectedNodes }: MappedText,
  sentence: Sentence,
  markerAt: (number: number, element: EbookNode, edge?: "open" | "close") => EbookProtectedMarker,
) {
  // Links are clipped to the sentence, and each sentence gets a pair of its own. Of a link from 0
  // to 16 over "1. The beginning", the second sentence, which starts at 3, gets 3 to 16. A link
  // that merely touches the sentence gives an empty range and is dropped.
  const edges: { at: number; element: EbookNode; edge: "open" | "close" }[] = [];
  for (const { element, start, end } of links) {
    const from = Math.max(start, sentence.start);
    const to = Math.min(end, sentence.start + sentence.text.length);
    if (from < to) edges.push({ at: from, element, edge: "open" }, { at: to, element, edge: "close" });
  }
  const markers: EbookProtectedMarker[] = [];
  const mark = (element: EbookNode, edge?: "open" | "close") => {
    // The number is the marker's index in the list, which makes each token unique within its
    // sentence.
    const marker = markerAt(markers.length, element, edge);
    markers.push(marker);
    return marker.token;
  };
  let text = "";
  // Runs one step past the last character, because a link that ends with the sentence closes
  // there.
  for (let offset = 0; offset <= sentence.text.length; offset++) {
    const at = sentence.start + offset;
    for (const { element, edge } of edges.filter((candidate) => candidate.at === at))
      text += mark(element, edge);
    // The check of the offset matters in that extra step: a placeholder at that index already
    // belongs to the next sentence.
    const element = offset < sentence.text.length && protectedNodes.get(at);
    text += element ? mark(element) : sentence.text.charAt(offset);
  }
  return markers.length > 0 ? { text, markers } : undefined;
}

type Chapter = {
  source: EbookSource;
  base: string;
  contentChecksum: string;
  spineIndex: number;
  spineHref: string;
  language?: string;
};

/** Cuts a chapter into sentences that each know their exact place in the book. */
export async function generateEbookCues(chapter: Chapter): Promise<EbookCue[]> {
  const { source, base, contentChecksum, spineIndex, spineHref, language = "en" } = chapter;
  const index = new EbookCfiIndex(source, base);
  const breaks = source.elements.filter(({ name }) => name === "br").map(({ start }) => start);
  const textBetween = (from: EbookBoundary, to: EbookBoundary) =>
    visibleText(source, breaks, from.node.start + from.offset, to.node.start + to.offset);
  const cues: EbookCue[] = [];
  for (const { container, nodes } of ebookTextRuns(source)) {
    const mapped = mappedEbookText(nodes, source);
    for (const span of splitSentenceSpans(mapped.text, language)) {
      const start = mapped.starts[span.startOffset] as EbookBoundary;
      // The end of a span is exclusive, so the boundary behind its last character is found one
      // index earlier.
      const end = mapped.ends[span.endOffset - 1] as EbookBoundary;
      const text = textBetween(start, end);
      // A protected element without any text can make up a span on its own. It shows nothing to
      // read and gets no cue.
      if (!text) continue;
      const rangeCfi = index.fromRange(start, end);
      const parts = localEbookParts(rangeCfi, base);
      // A reader finds the sentence again by this range alone. It is therefore resolved here as a
      // reader would do it, and a chapter with a range that gives other text fails as a whole.
      const [from, to] = [index.boundary(parts.start), index.boundary(parts.end)];
      if (!from || !to || textBetween(from, to) !== text) throw new Error("Canonical CFI round trip failed");
      // The same book always gives the same keys. The range keeps equal sentences at different
      // places apart, and the checksum those of different versions.
      const cueKey = await ebookChecksum(JSON.stringify([contentChecksum, rangeCfi, text]));
      const input = translationInput(
        mapped,
        { text: span.text, start: span.startOffset },
        (number, element, edge) => ({
          token: `⟦epub:${cueKey}:${number}⟧`,
          elementCfi: index.fromElement(element),
          ...(edge && { edge }),
        }),
      );
      cues.push({
        cueKey,
        spineIndex,
        spineHref,
        containerCfi: index.fromElement(container),
        rangeCfi,
        text,
        ...(input && { translationInput: input }),
        kind: kindOf(container),
      });
    }
  }
  return cues;
}
