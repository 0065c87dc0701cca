import type { EbookLocator } from "@/model/ebook-locator";
import type { EbookLinkRange } from "./ebook-linked-text";
import type { EbookCanonicalChapter } from "./ebook-records";

/** One sentence, as it can be chosen and saved. */
export type MobileReaderCue = {
  key: string;
  blockId: string;
  /** Empty for a book, whose locator says it all. */
  cueSetChecksum: string;
  startOffset: number;
  endOffset: number;
  text: string;
  translation: string | null;
  ebookLocator?: EbookLocator;
};

/** One sentence of a book's chapter, with what it links to. */
export type MobileEbookCue = {
  key: string;
  kind: string;
  text: string;
  links: EbookLinkRange[];
  translation: string | null;
  translationLinks?: EbookLinkRange[];
  locator: EbookLocator;
};

/** A section of a document or a chapter of a book. Only the open one has content. */
export type MobileReaderSection = {
  id: string;
  title: string;
  contentHtml: string;
  contentText: string;
  cues: MobileReaderCue[];
  translationText: string | null;
  pageStart?: number | null;
  pageEnd?: number | null;
  ebookCfiBase?: string;
  ebookCues?: MobileEbookCue[];
  ebookImages?: { afterCueIndex: number; uri: string }[];
};

/** What the paginated reader shows of a document or a book. */
export type MobileReaderData = {
  documentId: string;
  title: string;
  collectionType: "book" | "document";
  isBook: boolean;
  canFavorite: boolean;
  isFavorited: boolean;
  sections: MobileReaderSection[];
  documentSectionIndex?: number;
  ebookChapterIndex?: number;
  progressPercent: number;
  resumeSectionId: string | null;
  /** Characters of the section before the saved place; null when the app that saved it did not say. */
  resumeSectionOffset: number | null;
  resumeEbookLocator: EbookLocator | null;
  ebookContentChecksum: string | null;
  /** The sentence to open at, when a position or a link names one. */
  ebookInitialCueKey?: string;
  /** How many characters of that sentence come before the place. */
  ebookInitialOffset?: number;
  /** Reads one chapter's verified text, for the search over the whole book. */
  ebookLoadSource?: (chapterIndex: number, signal: AbortSignal) => Promise<EbookCanonicalChapter>;
  translationLanguage: string | null;
  /** Why the text shows without its sentences or its translation. */
  cueError: string | null;
  translationError: string | null;
  loadFullText?: (signal: AbortSignal) => Promise<string>;
};

/** Where to open. */
export type ReaderPlaceRequest = {
  chapterIndex?: number;
  /** The name of a place in a book's chapter. */
  anchor?: string;
  sourceLocator?: EbookLocator;
  sectionId?: string;
  pageNumber?: number;
};
