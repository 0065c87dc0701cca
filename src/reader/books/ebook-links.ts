import type { EbookLinkRange } from "@/reader/records/ebook-linked-text";
import { type EbookChapterSource, type EbookCuePlace, requireCuePlaces } from "./ebook-chapter-source";
import { hasScheme, resolveEbookResourcePath } from "./ebook-resource-path";

export type EbookLinkMap = {
  /** The sentence that each fragment name leads to. */
  anchors: Map<string, number>;
  /** The book's own links, one for each sentence that they touch. */
  links: (EbookLinkRange & { cueIndex: number })[];
};

/** A chapter that links may lead to. Only the one that is open has its anchors at hand. */
export type EbookLinkTarget = { spineHref: string; anchors: EbookLinkMap["anchors"] };

/** The first place whose end lies behind the character, or their number. */
function firstEndingAfter(places: readonly EbookCuePlace[], character: number) {
  let low = 0;
  let high = places.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((places[middle]?.end ?? 0) > character) high = middle;
    else low = middle + 1;
  }
  return low;
}

export function mapEbookLinks(chapterSource: EbookChapterSource): EbookLinkMap {
  const places = requireCuePlaces(chapterSource, "EPUB link positions do not match canonical cues");
  const { elements, text } = chapterSource.source;
  const { cues } = chapterSource.chapter;
  const anchors: EbookLinkMap["anchors"] = new Map();
  const links: EbookLinkMap["links"] = [];
  for (const { name, attributes, start, end } of elements) {
    const anchor = attributes.id || (name === "a" ? attributes.name : undefined);
    if (anchor && places.length > 0) {
      anchors.set(anchor, Math.min(firstEndingAfter(places, start), places.length - 1));
    }
    const label = text.slice(start, end);
    if (name !== "a" || !attributes.href || label.trim() === "") continue;
    const from = end - label.trimStart().length;
    const to = start + label.trimEnd().length;
    const first = firstEndingAfter(places, from);
    const touched = places.slice(first, firstEndingAfter(places, to - 1) + 1);
    // "1. The beginning" is two sentences. A link over several blocks is mostly one that was never closed.
    const isInOneBlock = touched.every(
      ({ start }, index) => start < to && cues[first + index]?.containerCfi === cues[first]?.containerCfi,
    );
    if (!isInOneBlock) continue;
    for (const [index, place] of touched.entries()) {
      const start = place.inSentence(Math.max(from, place.start));
      const end = place.inSentence(Math.min(to, place.end) - 1) + 1;
      links.push({ cueIndex: first + index, start, end, href: attributes.href });
    }
  }
  return { anchors, links };
}

/** Where a link of the book leads: out of it, or to a sentence of a chapter. Null for one that leads nowhere. */
export function resolveEbookLink(href: string, chapterPath: string, targets: readonly EbookLinkTarget[]) {
  if (/^https?:\/\//i.test(href)) return URL.canParse(href) ? new URL(href).href : null;
  if (hasScheme(href) || href.startsWith("//")) return null;
  try {
    const [reference = "", encodedFragment = ""] = href.split("#");
    const path = reference === "" ? chapterPath : resolveEbookResourcePath(chapterPath, reference);
    const fragment = decodeURIComponent(encodedFragment);
    const chapter = targets.findIndex(({ spineHref }) => spineHref === path);
    const cue = fragment === "" ? 0 : targets[chapter]?.anchors.get(fragment);
    return chapter === -1 || cue === undefined ? null : `brimvex-ebook:${chapter}:${cue}`;
  } catch {
    return null;
  }
}

/** Where the links of the open chapter lead, as the reader follows them. Of other chapters the anchors are not known. */
export function ebookLinkResolver(
  chapters: readonly { spineHref: string }[],
  open: number,
  anchors: EbookLinkMap["anchors"],
) {
  const spineHref = chapters[open]?.spineHref ?? "";
  const targets = chapters.map((chapter, index) => ({
    spineHref: chapter.spineHref,
    anchors: index === open ? anchors : new Map<string, number>(),
  }));
  return function resolveLink(href: string) {
    const link = resolveEbookLink(href, spineHref, targets);
    if (link || hasScheme(href) || href.startsWith("//")) return link;
    try {
      const [reference = "", fragment = ""] = href.split("#");
      const path = reference === "" ? spineHref : resolveEbookResourcePath(spineHref, reference);
      const target = chapters.findIndex((chapter) => chapter.spineHref === path);
      if (target === -1 || target === open) return null;
      return `brimvex-ebook-href:${target}:${encodeURIComponent(decodeURIComponent(fragment))}`;
    } catch {
      return null;
    }
  };
}
