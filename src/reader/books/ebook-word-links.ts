import type { EbookLinkRange } from "@/reader/records/ebook-linked-text";
import type { EbookCanonicalChapter } from "@/reader/records/ebook-records";
import { type EbookChapterSource, readEbookChapterSource, requireCuePlaces } from "./ebook-chapter-source";
import { textFinder } from "./ebook-source";
import { atOnce, type Steps } from "./work-pace";

// English has words such as "café" and "naïve". A plain range: asking for a script takes several times as long.
const letters = "[A-Za-zÀ-ÖØ-öø-ɏ\u0300-\u036Fﬀ-ﬆ]+";
const word = new RegExp(`${letters}(?:['’-]${letters})*`, "g");

/** For each sentence its words in Latin letters, each with a link that holds its exact place in the book. */
export function* ebookWordLinks(chapterSource: EbookChapterSource): Steps<EbookLinkRange[][]> {
  const places = requireCuePlaces(chapterSource, "EPUB word positions do not match canonical cues");
  const { chapter, source, index } = chapterSource;
  const find = textFinder(source.textNodes);
  const links: EbookLinkRange[][] = [];
  for (const [cue, { text }] of chapter.cues.entries()) {
    const place = places[cue] as (typeof places)[number];
    const words = Array.from(text.matchAll(word), ({ 0: found, index: start }) => {
      const end = start + found.length;
      const from = find(place.inDocument(start));
      const last = find(place.inDocument(end - 1));
      const cfi = index.fromRange(from, { ...last, offset: last.offset + 1 });
      return {
        start,
        end,
        href: `brimvex-ebook-word:${encodeURIComponent(found)}:${encodeURIComponent(cfi)}`,
      };
    });
    links.push(words);
    yield;
  }
  return links;
}

/** The same of a chapter that nobody has parsed yet. */
export const mapEbookWordLinks = (chapter: EbookCanonicalChapter) =>
  atOnce(ebookWordLinks(readEbookChapterSource(chapter)));
