/*
 * Turns stored translations into plain text with link ranges. Each translation is split into text
 * and markers, and a marker is led back through its CFI to the element in the chapter, which
 * supplies the protected content or the link target. Offsets are counted while the text grows and
 * shifted once it is trimmed. A failure in one sentence does not reach the others.
 */
import type { EbookLinkRange } from "@/reader/records/ebook-linked-text";
import type { EbookCue, EbookProtectedMarker } from "@/reader/records/ebook-records";
import { ebookTranslationParts } from "@/reader/records/ebook-translations";
import { localEbookParts } from "./ebook-cfi";
import type { EbookChapterSource } from "./ebook-chapter-source";

/** A translation as it is shown, with the links that it took over from the book. */
export type EbookProjectedTranslation = { text: string; links: EbookLinkRange[] };

type ResolveLink = (href: string) => string | null | undefined;

/**
 * Applied before lengths are taken, so that link offsets count the text as it is shown.
 */
const withLineFeeds = (text: string) => text.replaceAll("\r\n", "\n");

function markedElement({ chapter, source, index }: EbookChapterSource, { elementCfi }: EbookProtectedMarker) {
  const { start, isRange } = localEbookParts(elementCfi, chapter.cfiBase);
  if (isRange) throw new Error("Invalid EPUB inline element location");
  // An empty local path stands for the root element. If the last step carries an id, the element
  // must have the same one, or the marker is refused.
  const element = start.length > 0 ? index.boundary(start)?.node : source.root;
  const id = start.at(-1)?.id;
  if (element?.nodeType !== 1 || (id !== undefined && id !== element.attributes.id)) {
    throw new Error("Invalid EPUB inline element step");
  }
  return element;
}

function project(
  chapterSource: EbookChapterSource,
  cue: EbookCue,
  translated: string,
  resolveLink: ResolveLink,
) {
  let text = "";
  const links: EbookLinkRange[] = [];
  let open: { start: number; href: string | null | undefined } | undefined;
  for (const part of ebookTranslationParts(cue, translated)) {
    if ("text" in part) {
      text += withLineFeeds(part.text);
      continue;
    }
    const element = markedElement(chapterSource, part.marker);
    const { name, attributes } = element;
    const start = text.length;
    // A target that cannot be resolved costs only the link; the words stay.
    const href = name === "a" && attributes.href ? resolveLink(attributes.href) : null;
    if (!part.marker.edge) {
      // A marker without an edge stands for a whole element, so its content comes from the book
      // and not from the translation.
      text +=
        name === "br" ? "\n" : withLineFeeds(chapterSource.source.text.slice(element.start, element.end));
      if (href && text.length > start) links.push({ start, end: text.length, href });
      continue;
    }
    if (name !== "a") throw new Error("Expected an EPUB anchor element");
    if (part.marker.edge === "open") {
      if (open) throw new Error("Nested EPUB links are unsupported");
      open = { start, href };
    } else {
      if (open?.href && start > open.start) links.push({ start: open.start, end: start, href: open.href });
      open = undefined;
    }
  }
  const trimmed = text.trim();
  const removed = text.length - text.trimStart().length;
  // In "  Hi there " a link at 5 to 11 moves to 3 to 8: two leading spaces are taken off, and the
  // end is held to the trimmed length of 8.
  const moved = (offset: number) => Math.min(Math.max(0, offset - removed), trimmed.length);
  return {
    text: trimmed,
    links: links.map(({ start, end, href }) => ({ start: moved(start), end: moved(end), href })),
  };
}

/** The translations as they are shown. One that lost a marker on its way is left out, the others stay. */
export function projectEbookTranslations(
  chapterSource: EbookChapterSource,
  translations: ReadonlyMap<string, string>,
  resolveLink: ResolveLink,
) {
  // A sentence without an entry is shown with a null translation by shownEbookChapter.
  const projected = new Map<string, EbookProjectedTranslation>();
  for (const cue of chapterSource.chapter.cues) {
    const translated = translations.get(cue.cueKey);
    if (translated === undefined) continue;
    try {
      projected.set(cue.cueKey, project(chapterSource, cue, translated, resolveLink));
    } catch {
      // The sentence is shown without a translation.
    }
  }
  return projected;
}
