/*
 * Builds the reader's data for a text document, either from the server's records or from sections
 * kept on the device. Both ways turn sections into the reader's form with mapReaderSection and
 * give full content to the open one alone; the others keep their name and pages. The server's way
 * also brings sentences and translations, and reads the whole text only when loadFullText is
 * called. The offline way has all the text in memory from the start.
 */
import type { QueryClient } from "@tanstack/react-query";
import { escapeHtml } from "@/model/escape-html";
import { asString, type LooseRecord } from "@/model/record-fields";
import { throwIfAborted } from "@/platform/signals";
import type {
  DocumentCueSection,
  DocumentSourceSection,
  DocumentTranslationSection,
} from "./document-artifacts";
import { loadDocumentReaderSection, OutdatedArtifacts, readDocumentSections } from "./document-sections";
import { readArtifactAddresses, readerArtifactsOptions } from "./queries";
import type { MobileReaderData, MobileReaderSection, ReaderPlaceRequest } from "./reader-data";
import type { ReaderPosition } from "./reader-progress";

/**
 * Tags become spaces, not nothing, so that the last word of one paragraph and the first of the
 * next do not run together.
 */
const stripHtml = (html: string) =>
  html
    .replace(/<[^>]+>/g, " ")
    .replace(/\s+/g, " ")
    .trim();

const sectionText = ({ contentText, contentHtml }: DocumentSourceSection) =>
  asString(contentText) ?? stripHtml(contentHtml);

/**
 * Drops blank texts but leaves the spaces around the others; a caller that minds them has to trim.
 */
const withText = (texts: (string | undefined)[]) => texts.filter((text) => text?.trim());

/**
 * Translations of blocks come first, with an empty line between them; those of single sentences
 * serve only when no block has any text. The joins give an empty string for nothing, so `||` is
 * needed to reach the next choice and, at last, null.
 */
function translationTextOf(translation: DocumentTranslationSection | null | undefined) {
  if (!translation) return null;
  const blocks = withText(Object.values(translation.blockTranslations)).map((text) => text?.trim());
  return blocks.join("\n\n") || withText(Object.values(translation.cueTranslations)).join("\n") || null;
}

/** Nothing for a section that is empty. An article often begins with a mere picture. */
export function mapReaderSection(
  source: DocumentSourceSection,
  cues?: DocumentCueSection | null,
  translation?: DocumentTranslationSection | null,
): MobileReaderSection | undefined {
  const text = sectionText(source);
  if (!text && !/<img\b/i.test(source.contentHtml)) return undefined;
  // Plain text that stands in for missing HTML is escaped, so that a "<" in it is shown and not
  // read as a tag. Each sentence carries the checksum of its set, which selectCue puts into the
  // source of a saved sentence. A blank translation becomes null.
  return {
    id: source.sectionId,
    title: asString(source.title) ?? "",
    contentHtml: asString(source.contentHtml) ?? `<p>${escapeHtml(text)}</p>`,
    contentText: text,
    cues: (cues?.cues ?? []).map(({ key, blockId, startOffset, endOffset, text }) => ({
      key,
      blockId,
      startOffset,
      endOffset,
      text,
      cueSetChecksum: cues?.cueSetChecksum ?? "",
      translation: translation?.cueTranslations[key]?.trim() || null,
    })),
    translationText: translationTextOf(translation),
    pageStart: source.pageStart,
    pageEnd: source.pageEnd,
  };
}

/** A section that is not open: its name alone. */
const closedSection = ({
  id,
  title,
  pageStart,
  pageEnd,
}: Pick<MobileReaderSection, "id" | "title" | "pageStart" | "pageEnd">): MobileReaderSection => ({
  id,
  title,
  pageStart,
  pageEnd,
  contentHtml: "",
  contentText: "",
  cues: [],
  translationText: null,
});

/**
 * What both ways of loading share. Missing values of the position become null because savedPage
 * tests for it: without a section it opens the first page, without an offset it goes by the
 * percentage. `isBook` is false even for the type "book", so places are saved by section and
 * offset.
 */
function documentData(record: LooseRecord, documentId: string, position: ReaderPosition | null | undefined) {
  return {
    documentId,
    title: asString(record.title) ?? "",
    collectionType: record.type === "book" ? ("book" as const) : ("document" as const),
    isBook: false,
    progressPercent: position?.percent ?? 0,
    resumeSectionId: position?.sectionId ?? null,
    resumeSectionOffset: position?.sectionOffset ?? null,
    resumeEbookLocator: null,
    ebookContentChecksum: null,
  };
}

export type ReaderLoad = {
  client: QueryClient;
  ownerId: string | undefined;
  documentId: string;
  record: LooseRecord;
  position: ReaderPosition | null | undefined;
  targetLanguage: string | undefined;
  place: ReaderPlaceRequest;
  signal: AbortSignal;
};

/**
 * Addresses of records may come from the query cache and be out of date. If the records then fail
 * as OutdatedArtifacts, the addresses are fetched anew and the section is read a second time; any
 * other error, or a second failure, goes to the caller.
 */
async function loadSection({ client, ownerId, documentId, targetLanguage, ...load }: ReaderLoad) {
  const { place, position, signal } = load;
  const addresses = readerArtifactsOptions(ownerId, documentId, targetLanguage);
  const choice = { ...place, resumeSectionId: position?.sectionId ?? undefined };
  const read = async (query: typeof addresses) => {
    const artifacts = await client.fetchQuery(query);
    // The query is not given the signal, so a load that was cancelled meanwhile ends here, before
    // any section is read.
    throwIfAborted(signal);
    return loadDocumentReaderSection(documentId, artifacts, choice, targetLanguage, signal);
  };
  try {
    return await read(addresses);
  } catch (error) {
    if (!(error instanceof OutdatedArtifacts)) throw error;
    // A stale time of 0 makes the query client ask again instead of answering from its cache.
    return read({ ...addresses, staleTime: 0 });
  }
}

/** The open section of a text document, from the server's records. */
export async function loadDocumentReaderData(load: ReaderLoad): Promise<MobileReaderData> {
  const { documentId, record, position, targetLanguage } = load;
  const loaded = await loadSection(load);
  const { sections, sectionIndex, sourceSection, cues, translation } = loaded;
  // Undefined when the section is missing or empty. It is then listed by name like the closed
  // ones, so the indexes of the sections stay as they are.
  const open = sourceSection && mapReaderSection(sourceSection, cues, translation);
  return {
    ...documentData(record, documentId, position),
    canFavorite: record.canFavorite !== false,
    isFavorited: record.isFavorited === true,
    sections: sections.map((section, index) =>
      index === sectionIndex && open ? open : closedSection(section),
    ),
    documentSectionIndex: sectionIndex,
    translationLanguage: translation ? (targetLanguage ?? null) : null,
    cueError: loaded.cueError,
    translationError: loaded.translationError,
    // Takes a signal of its own, as it may be called long after the load has ended. No language is
    // passed, since only the source text is used.
    loadFullText: async (signal) => {
      const artifacts = await readArtifactAddresses(documentId, undefined, signal);
      return withText((await readDocumentSections(documentId, artifacts, signal)).map(sectionText)).join(
        "\n\n",
      );
    },
  };
}

/** What a downloaded text document keeps on the device. */
export type OfflineDocumentText = { document: LooseRecord; sections: DocumentSourceSection[] };

export function loadOfflineReaderData(
  { document, sections }: OfflineDocumentText,
  { chapterIndex, sectionId }: ReaderPlaceRequest,
  position: ReaderPosition | null | undefined,
): MobileReaderData {
  // Empty sections are gone from here on, so `chapterIndex` and `documentSectionIndex` count only
  // those that are left.
  const mapped = sections.flatMap((section) => mapReaderSection(section) ?? []);
  const wanted = sectionId ?? position?.sectionId;
  // A chapter index goes before a section id, and that before the saved section. With three
  // sections, index 7 opens the last one (2), and an unknown id gives -1 and opens the first (0).
  // Without any sections the result is 0.
  const asked = chapterIndex ?? mapped.findIndex(({ id }) => id === wanted);
  const open = Math.min(Math.max(asked, 0), Math.max(mapped.length - 1, 0));
  return {
    ...documentData(document, asString(document.id) ?? "", position),
    canFavorite: false,
    isFavorited: false,
    sections: mapped.map((section, index) => (index === open ? section : closedSection(section))),
    documentSectionIndex: open,
    translationLanguage: null,
    cueError: null,
    translationError: null,
    // Reads from `mapped`, since the closed sections handed to the reader have lost their text.
    loadFullText: async () => withText(mapped.map(({ contentText }) => contentText)).join("\n\n"),
  };
}
