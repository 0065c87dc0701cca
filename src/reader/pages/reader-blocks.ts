import type { EbookLocator } from "@/model/ebook-locator";
import { escapeHtml } from "@/model/escape-html";
import { type EbookLinkRange, renderEbookLinkedText } from "../records/ebook-linked-text";

/** One sentence of a chapter, as the reader shows it. */
type ChapterCue = {
  key: string;
  kind: string;
  text: string;
  links: EbookLinkRange[];
  translation: string | null;
  translationLinks?: EbookLinkRange[];
  locator: EbookLocator;
};

/** What the reader shows of a document's section or a book's chapter. `Cue` is what a sentence can be saved from. */
export type ReaderSection<Cue> = {
  id: string;
  title: string | null;
  contentHtml: string;
  contentText: string;
  cues: Cue[];
  translationText: string | null;
  /** Present for a book's chapter alone. */
  ebookCues?: ChapterCue[];
  ebookImages?: { afterCueIndex: number; uri: string }[];
};

/** The unit that pages are cut from, and that a selection and a saved place refer to. */
export type ReaderBlock<Cue = unknown> = {
  /** A section's id, a book cue's key, or that of a picture within its chapter. */
  id: string;
  sectionId: string;
  sectionIndex: number;
  title: string | null;
  contentHtml: string;
  contentText: string;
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

function chapterBlocks<Cue>(section: ReaderSection<Cue>, sectionIndex: number, chapterCues: ChapterCue[]) {
  const place = { sectionId: section.id, sectionIndex };
  const pictures = (section.ebookImages ?? []).map(({ afterCueIndex, uri }, index) => ({
    afterCueIndex,
    block: {
      ...place,
      id: `${section.id}:image:${index}`,
      title: null,
      contentHtml: `<img src="${escapeHtml(uri)}" alt="${bookPictureLabel}">`,
      contentText: "",
      cues: [],
      // A place taken on a picture still names one in the book.
      ebookLocator: chapterCues[Math.max(0, afterCueIndex)]?.locator,
      translationText: null,
      isImage: true,
      imageUri: uri,
    } satisfies ReaderBlock<Cue>,
  }));
  const picturesAfter = (cueIndex: number) =>
    pictures.filter(({ afterCueIndex }) => afterCueIndex === cueIndex).map(({ block }) => block);

  const cueBlock = (cue: ChapterCue, index: number): ReaderBlock<Cue> => {
    const isHeading = cue.kind === "heading";
    const tag = isHeading ? "h2" : "p";
    return {
      ...place,
      id: cue.key,
      title: index === 0 && !isHeading ? section.title : null,
      contentHtml: `<${tag}>${renderEbookLinkedText(cue.text, cue.links)}</${tag}>`,
      contentText: cue.text,
      cues: section.cues.slice(index, index + 1),
      ebookLocator: cue.locator,
      linkRanges: cue.links.length > 0 ? cue.links : undefined,
      translationText: cue.translation,
      translationLinks: cue.translationLinks,
    };
  };
  return [
    ...picturesAfter(-1),
    ...chapterCues.flatMap((cue, index) => [cueBlock(cue, index), ...picturesAfter(index)]),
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
