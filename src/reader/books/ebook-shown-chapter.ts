import type { EbookLinkRange } from "@/reader/records/ebook-linked-text";
import type { EbookCanonicalChapter, EbookCue } from "@/reader/records/ebook-records";
import type { MobileEbookCue, MobileEbookImage, MobileEbookListing } from "@/reader/records/reader-data";
import type { EbookReaderManifest } from "./ebook-artifacts";
import type { EbookChapterSource } from "./ebook-chapter-source";
import { type EbookLinkMap, ebookLinkResolver } from "./ebook-links";
import type { EbookListing } from "./ebook-listings";
import { ebookPassages } from "./ebook-passages";
import { textFinder } from "./ebook-source";
import { projectEbookTranslations } from "./ebook-translations";

/** A chapter as the reader shows it. Of those that are not open only the name is known. */
export type MobileEbookChapter = {
  id: string;
  /** Empty for one that the book does not name. */
  title: string;
  cfiBase: string;
  cues: MobileEbookCue[];
  images: MobileEbookImage[];
  listings: MobileEbookListing[];
};

/** All that was read of a chapter. */
export type LoadedEbookChapter = {
  chapter: EbookCanonicalChapter;
  /** Null for one whose markup cannot be read. */
  source: EbookChapterSource | null;
  images: MobileEbookImage[];
  /** They could not be had in time. */
  lacksPictures?: boolean;
  listings: EbookListing[];
  links: EbookLinkMap;
  /** The links of single words, by sentence. */
  words: EbookLinkRange[][];
  /** By sentence. */
  translations: ReadonlyMap<string, string>;
};

/** The whole of it: "3. Binary stars" is two sentences. */
export function firstHeading(cues: readonly Pick<EbookCue, "kind" | "containerCfi" | "text">[]) {
  const first = cues.find(({ kind }) => kind === "heading");
  const sentences = cues.filter(({ containerCfi }) => containerCfi === first?.containerCfi);
  return first && sentences.map(({ text }) => text).join(" ");
}

const overlap = (one: EbookLinkRange, other: EbookLinkRange) =>
  one.start < other.end && other.start < one.end;

/** Puts a chapter together: its sentences with their links, words and translations, and what stands between them. */
export function shownEbookChapter(loaded: LoadedEbookChapter, { chapters }: EbookReaderManifest) {
  const { chapter, source, images, words, translations } = loaded;
  const { spineIndex, cfiBase, cues, contentChecksum } = chapter;
  const locatorOf = (cfi: string) => ({ kind: "epub" as const, contentChecksum, cfi });
  const { anchors, links } = loaded.links;
  const resolveLink = ebookLinkResolver(chapters, spineIndex, anchors);

  const bookLinks = cues.map((): EbookLinkRange[] => []);
  for (const { cueIndex, start, end, href } of links) {
    const target = resolveLink(href);
    if (target) bookLinks[cueIndex]?.push({ start, end, href: target });
  }
  const translated = source && projectEbookTranslations(source, translations, resolveLink);
  const shownCues = cues.map(({ cueKey, kind, text, rangeCfi }, index): MobileEbookCue => {
    const own = bookLinks[index] ?? [];
    const between = (words[index] ?? []).filter((word) => !own.some((link) => overlap(link, word)));
    const translation = translated?.get(cueKey);
    return {
      key: cueKey,
      kind,
      text,
      links: [...own, ...between].sort((one, other) => one.start - other.start),
      translation: translation?.text ?? null,
      ...(translation?.links.length && { translationLinks: translation.links }),
      locator: locatorOf(rangeCfi),
    };
  });

  const find = textFinder(source?.source.textNodes ?? []);
  const listings = loaded.listings.map((listing, index) => {
    const { start, end } = listing.place;
    const last = find(end - 1);
    const rangeCfi = source?.index.fromRange(find(start), { ...last, offset: last.offset + 1 }) ?? "";
    return { ...listing, key: `epub:${spineIndex}:listing:${index}`, rangeCfi };
  });
  const passages = ebookPassages(cues, source, listings);
  const shown: MobileEbookChapter = {
    id: `epub:${spineIndex}`,
    title: firstHeading(cues) ?? "",
    cfiBase,
    cues: shownCues,
    images,
    listings: listings.map(({ place, rangeCfi, ...listing }) => ({
      ...listing,
      at: place.start,
      locator: locatorOf(rangeCfi),
    })),
  };
  return {
    shown,
    anchors,
    placeAt: passages.at,
    locatorAt(key: string, offset: number) {
      const cfi = passages.cfiAt(key, offset);
      return cfi ? locatorOf(cfi) : undefined;
    },
  };
}
