import type { EbookLocator } from "@/model/ebook-locator";
import { escapeHtml } from "@/model/escape-html";
import { type EbookLinkRange, renderEbookLinkedText } from "../records/ebook-linked-text";
import type { MobileEbookCue, MobileEbookImage, MobileEbookListing } from "../records/reader-data";

/** What the reader shows of a document's section or a book's chapter. `Cue` is what a sentence can be saved from. */
export type ReaderSection<Cue> = {
  id: string;
  title: string | null;
  contentHtml: string;
  contentText: string;
  cues: Cue[];
  translationText: string | null;
  /** Present for a book's chapter alone. */
  ebookCues?: MobileEbookCue[];
  ebookImages?: MobileEbookImage[];
  ebookListings?: MobileEbookListing[];
};

/** The unit that pages are cut from, and that a selection and a saved place refer to. */
export type ReaderBlock<Cue = unknown> = {
  /** A section's id, the key of a book's cue or listing, or that of a picture within its chapter. */
  id: string;
  sectionId: string;
  sectionIndex: number;
  title: string | null;
  contentHtml: string;
  contentText: string;
  isHeading?: boolean;
  cues: Cue[];
  ebookLocator?: EbookLocator;
  /** Links over `contentText`; only when there are any. */
  linkRanges?: EbookLinkRange[];
  translationText: string | null;
  translationLinks?: EbookLinkRange[];
  isImage?: boolean;
  imageUri?: string;
};

export const bookPictureLabel = "书籍插图";

function chapterBlocks<Cue>(
  section: ReaderSection<Cue>,
  sectionIndex: number,
  chapterCues: MobileEbookCue[],
) {
  const place = { sectionId: section.id, sectionIndex };
  const none = { title: null, cues: [], translationText: null };
  const pictures = (section.ebookImages ?? []).map(({ afterCueIndex, at, uri }, index) => ({
    afterCueIndex,
    at,
    block: {
      ...place,
      ...none,
      id: `${section.id}:image:${index}`,
      contentHtml: `<img src="${escapeHtml(uri)}" alt="${bookPictureLabel}">`,
      contentText: "",
      // A place taken on a picture still names one in the book.
      ebookLocator: chapterCues[Math.max(0, afterCueIndex)]?.locator,
      isImage: true,
      imageUri: uri,
    } satisfies ReaderBlock<Cue>,
  }));
  const listings = (section.ebookListings ?? []).map(({ key, tag, isCode, text, locator, ...insert }) => {
    const content = isCode ? `<code>${escapeHtml(text)}</code>` : escapeHtml(text);
    const contentHtml = `<${tag}>${content}</${tag}>`;
    const block = { ...place, ...none, id: key, contentHtml, contentText: text, ebookLocator: locator };
    return { ...insert, block };
  });
  const inserts: { afterCueIndex: number; at: number; block: ReaderBlock<Cue> }[] = [
    ...pictures,
    ...listings,
  ];
  inserts.sort((one, other) => one.at - other.at);
  let next = 0;
  const insertsUpTo = (cueIndex: number) => {
    const first = next;
    while ((inserts[next]?.afterCueIndex ?? Number.POSITIVE_INFINITY) <= cueIndex) next++;
    return inserts.slice(first, next).map(({ block }) => block);
  };

  const cueBlock = (cue: MobileEbookCue, index: number): ReaderBlock<Cue> => {
    const isHeading = cue.kind === "heading";
    return {
      ...place,
      id: cue.key,
      title: index === 0 && !isHeading ? section.title : null,
      // Written when a page is drawn: a long chapter has a hundred thousand links.
      get contentHtml() {
        const tag = isHeading ? "h2" : "p";
        return `<${tag}>${renderEbookLinkedText(cue.text, cue.links)}</${tag}>`;
      },
      contentText: cue.text,
      isHeading,
      cues: section.cues.slice(index, index + 1),
      ebookLocator: cue.locator,
      linkRanges: cue.links.length > 0 ? cue.links : undefined,
      translationText: cue.translation,
      translationLinks: cue.translationLinks,
    };
  };
  return [
    ...insertsUpTo(-1),
    ...chapterCues.flatMap((cue, index) => [cueBlock(cue, index), ...insertsUpTo(index)]),
  ];
}

/** What there is to read, in order. Sections that are not open have no content and give nothing. */
export function createReaderBlocks<Cue>(sections: readonly ReaderSection<Cue>[]): ReaderBlock<Cue>[] {
  return sections.flatMap((section, sectionIndex) => {
    if (section.ebookCues) return chapterBlocks(section, sectionIndex, section.ebookCues);
    const { id, title, contentHtml, contentText, cues, translationText } = section;
    if (!contentHtml && !contentText) return [];
    return [{ id, sectionId: id, sectionIndex, title, contentHtml, contentText, cues, translationText }];
  });
}
