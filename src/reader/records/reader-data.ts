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

/** `at` is where in the chapter's text it stands, among others after the same sentence; -1: before the first. */
type EbookInsert = { afterCueIndex: number; at: number };

export type MobileEbookImage = EbookInsert & { uri: string };

/** A text of a chapter that holds no sentence: a program, or a heading, term or cell that is nothing but code. */
export type MobileEbookListing = EbookInsert & {
  key: string;
  /** The element that gives it its look. */
  tag: "pre" | "h2" | "p";
  isCode: boolean;
  text: string;
  locator: EbookLocator;
};

/** A section of a document or a chapter of a book. Only the open one has content. */
export type MobileReaderSection = {
  id: string;
  /** Empty for one without a name. */
  title: string;
  contentHtml: string;
  contentText: string;
  cues: MobileReaderCue[];
  translationText: string | null;
  pageStart?: number | null;
  pageEnd?: number | null;
  ebookCfiBase?: string;
  ebookCues?: MobileEbookCue[];
  ebookImages?: MobileEbookImage[];
  ebookListings?: MobileEbookListing[];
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
  /** The sentence or listing to open at, when a position or a link names one. */
  ebookInitialCueKey?: string;
  /** How many characters of it come before the place. */
  ebookInitialOffset?: number;
  /** The place of a character of a sentence or listing. */
  ebookLocatorAt?: (key: string, offset: number) => EbookLocator | undefined;
  /** Reads one chapter's verified text, for the search over the whole book. */
  ebookLoadSource?: (chapterIndex: number, signal: AbortSignal) => Promise<EbookCanonicalChapter>;
  translationLanguage: string | null;
  /** Why the text shows without its sentences or pictures, or without its translation. */
  cueError: string | null;
  translationError: string | null;
  loadFullText?: (signal: AbortSignal) => Promise<string>;
};

/** The index of the section or chapter that is open. */
export const openSectionOf = (data: Pick<MobileReaderData, "documentSectionIndex" | "ebookChapterIndex">) =>
  data.ebookChapterIndex ?? data.documentSectionIndex;

/** Where to open. */
export type ReaderPlaceRequest = {
  chapterIndex?: number;
  /** The name of a place in a book's chapter. */
  anchor?: string;
  sourceLocator?: EbookLocator;
  sectionId?: string;
  pageNumber?: number;
};
