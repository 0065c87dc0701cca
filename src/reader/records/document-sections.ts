/*
 * Loads the records of one document edition by URL and checks them against one another. The source
 * manifest is read first and fixes the list of sections. For a single section, the text and its
 * sentences are then fetched together, and the translation last, because it is checked against the
 * sentences' set checksum. A failure of the text rejects the load, while a failure of the
 * sentences or translation is returned as a message beside the text. A second path reads the text
 * of the whole manifest in order. Nothing is kept between calls.
 */
import type { z } from "zod";
import { textDigest } from "@/platform/digest";
import { throwIfAborted } from "@/platform/signals";
import { downloaded } from "@/server/storage/downloaded";
import { publicObjectUrl } from "@/server/storage/object-keys";
import { failureText } from "@/server/transport/failure-text";
import {
  type DocumentCueSection,
  type DocumentSourceManifest,
  type DocumentSourceSection,
  type DocumentTranslationSection,
  documentCueManifestSchema,
  documentCueSectionSchema,
  documentSourceManifestSchema,
  documentSourceSectionSchema,
  documentTranslationManifestSchema,
  documentTranslationSectionSchema,
} from "./document-artifacts";
import type { DocumentReaderArtifacts } from "./reader-artifacts";

export type DocumentSectionSummary = {
  id: string;
  /** Empty for one without a name. */
  title: string;
  /**
   * Null when the announced list lacks this section or its page; no page number then selects the
   * section.
   */
  pageStart: number | null;
  /**
   * Inclusive. Null beside a known start means one page only.
   */
  pageEnd: number | null;
};

export type LoadedDocumentSection = {
  sectionIndex: number;
  sections: DocumentSectionSummary[];
  /** Null when the document has no sections. */
  sourceSection: DocumentSourceSection | null;
  /**
   * Null without a `cueError` is no failure: no sentences were announced, or the document has no
   * sections.
   */
  cues: DocumentCueSection | null;
  translation: DocumentTranslationSection | null;
  /** Why the text shows without its sentences or without its translation. */
  cueError: string | null;
  translationError: string | null;
};

/** Where to open, in the order of precedence. */
export type DocumentSectionChoice = {
  /**
   * Zero-based place in the manifest; one outside the list is passed over for the next choice.
   */
  chapterIndex?: number;
  sectionId?: string;
  pageNumber?: number;
  resumeSectionId?: string;
};

/**
 * The announced records cannot be had any more: their signed addresses ran out, or a new edition took their place.
 * Asking the server for the addresses again may help.
 */
export class OutdatedArtifacts extends Error {}

type SectionEntry = DocumentSourceManifest["sections"][number];
type Kind = "source" | "cues" | "translation";

/**
 * Shared by a checksum mismatch and a record that does not parse, which differ in error class.
 */
const unreadable = "文档资源校验失败。";

/** The addresses are signed or public: our own headers and cookies are not for them. */
async function readArtifact<Record>(
  url: string,
  checksum: string,
  schema: z.ZodType<Record>,
  signal?: AbortSignal,
) {
  const download = async (limited: AbortSignal) => {
    const response = await fetch(url, { signal: limited, credentials: "omit" });
    if (!response.ok) throw new OutdatedArtifacts(`文档资源加载失败（HTTP ${response.status}）。`);
    return response.text();
  };
  const text = await downloaded(download, signal);
  // Compared before parsing. A mismatch means the address serves something other than what was
  // announced, hence the class that invites asking for new addresses.
  if ((await textDigest(text)) !== checksum) throw new OutdatedArtifacts(unreadable);
  // The checksum already matched, so a failure here lies in the announced record itself and is a
  // plain error: the same record fetched again would fail the same way.
  try {
    return schema.parse(JSON.parse(text));
  } catch (cause) {
    throw new Error(unreadable, { cause });
  }
}

function readSectionUrl(artifacts: DocumentReaderArtifacts, entry: SectionEntry, kind: Kind) {
  const { readerSections, mediaBaseUrl } = artifacts;
  if (!readerSections) return publicObjectUrl(mediaBaseUrl ?? "", entry.objectKey);
  const url = readerSections.find(({ id }) => id === entry.sectionId)?.[kind];
  if (!url) throw new Error("文档章节暂不可用。");
  return url;
}

/**
 * Does not narrow types, so callers that need `entry` defined afterwards throw inline instead.
 */
function requireMatch(matches: boolean, message: string) {
  if (!matches) throw new Error(message);
}

async function readSourceManifest(
  documentId: string,
  { source }: DocumentReaderArtifacts,
  signal?: AbortSignal,
) {
  const manifest = await readArtifact(source.url, source.checksum, documentSourceManifestSchema, signal);
  requireMatch(
    manifest.documentId === documentId &&
      manifest.sourceSetChecksum === source.setChecksum &&
      manifest.sections.length === manifest.sectionCount,
    "文档正文版本校验失败。",
  );
  return manifest;
}

async function readSourceSection(
  documentId: string,
  artifacts: DocumentReaderArtifacts,
  entry: SectionEntry,
  signal?: AbortSignal,
) {
  const url = readSectionUrl(artifacts, entry, "source");
  const section = await readArtifact(url, entry.checksum, documentSourceSectionSchema, signal);
  requireMatch(
    section.documentId === documentId &&
      section.sectionId === entry.sectionId &&
      section.orderIndex === entry.orderIndex,
    "文档正文章节版本校验失败。",
  );
  return section;
}

type CountedManifest = { sectionCount: number; cueCount: number; sections: { cueCount: number }[] };

/**
 * Two sections with 3 and 2 cues agree with a `sectionCount` of 2 and a `cueCount` of 5; an empty
 * list needs zeros in both.
 */
const countsAgree = ({ sectionCount, cueCount, sections }: CountedManifest) =>
  sections.length === sectionCount && sections.reduce((sum, entry) => sum + entry.cueCount, 0) === cueCount;

async function readCues(
  artifacts: DocumentReaderArtifacts,
  source: DocumentSourceManifest,
  sourceEntry: SectionEntry,
  signal?: AbortSignal,
) {
  const { cues, cuesUnavailable } = artifacts;
  if (!cues) {
    // Known to be unavailable is an error to show; merely not announced is a quiet null.
    requireMatch(!cuesUnavailable, "文档句子索引尚未生成。");
    return null;
  }
  const manifest = await readArtifact(cues.url, cues.checksum, documentCueManifestSchema, signal);
  const entry = manifest.sections.find(({ sectionId }) => sectionId === sourceEntry.sectionId);
  // The sentences must belong to the source edition already loaded, so both the announcement and
  // the fetched manifest have to name its set checksum.
  if (
    !entry ||
    entry.orderIndex !== sourceEntry.orderIndex ||
    manifest.documentId !== source.documentId ||
    manifest.cueSetChecksum !== cues.setChecksum ||
    manifest.sourceSetChecksum !== source.sourceSetChecksum ||
    cues.sourceChecksum !== source.sourceSetChecksum ||
    !countsAgree(manifest)
  )
    throw new Error("文档句子索引版本校验失败。");
  const url = readSectionUrl(artifacts, entry, "cues");
  const section = await readArtifact(url, entry.checksum, documentCueSectionSchema, signal);
  requireMatch(
    section.documentId === manifest.documentId &&
      section.sectionId === entry.sectionId &&
      section.orderIndex === entry.orderIndex &&
      section.sourceSetChecksum === manifest.sourceSetChecksum &&
      section.cueSetChecksum === manifest.cueSetChecksum &&
      section.cues.length === entry.cueCount,
    "文档句子索引章节版本校验失败。",
  );
  return section;
}

async function readTranslation(
  artifacts: DocumentReaderArtifacts,
  documentId: string,
  sourceEntry: SectionEntry,
  cueSetChecksum: string | undefined,
  targetLanguage: string,
  signal?: AbortSignal,
) {
  // Tested before the announcement, so a document without loaded sentences reports an error even
  // if it has no translation either.
  if (!cueSetChecksum) throw new Error("文档句子索引不可用，无法显示译文。");
  const { translation, translationUnavailable } = artifacts;
  if (!translation) {
    requireMatch(!translationUnavailable, "该语言的文档译文尚未生成。");
    return null;
  }
  const { url: manifestUrl, checksum, setChecksum } = translation;
  const manifest = await readArtifact(manifestUrl, checksum, documentTranslationManifestSchema, signal);
  const entry = manifest.sections.find(({ sectionId }) => sectionId === sourceEntry.sectionId);
  // Tied to the sentences that were loaded, not merely to the same document: a translation of
  // another cue set is refused even where the section ids match.
  if (
    !entry ||
    entry.orderIndex !== sourceEntry.orderIndex ||
    manifest.documentId !== documentId ||
    manifest.sourceCueSetChecksum !== cueSetChecksum ||
    manifest.translationSetChecksum !== setChecksum ||
    manifest.targetLanguage !== targetLanguage ||
    !countsAgree(manifest)
  )
    throw new Error("文档译文与当前正文版本不匹配。");
  const url = readSectionUrl(artifacts, entry, "translation");
  const section = await readArtifact(url, entry.checksum, documentTranslationSectionSchema, signal);
  requireMatch(
    section.documentId === documentId &&
      section.sectionId === entry.sectionId &&
      section.orderIndex === entry.orderIndex &&
      section.sourceCueSetChecksum === cueSetChecksum &&
      section.targetLanguage === targetLanguage &&
      Object.keys(section.cueTranslations).length === entry.cueCount,
    "文档译文章节版本校验失败。",
  );
  return section;
}

/** Reading goes on without what fails here; a cancelled load is no failure. */
async function optionalArtifact<Value>(
  read: () => Promise<Value>,
  fallbackMessage: string,
  signal?: AbortSignal,
) {
  try {
    // Without the `await` a rejection would slip past the `catch` and reach the caller.
    return { value: await read(), error: null };
  } catch (error) {
    throwIfAborted(signal);
    return { value: null, error: failureText(error, fallbackMessage) };
  }
}

function chooseSection(sections: DocumentSectionSummary[], choice: DocumentSectionChoice) {
  // -1 finds no section, just like a miss of `findIndex`, so an absent choice needs no branch.
  const { chapterIndex = -1, sectionId, pageNumber, resumeSectionId } = choice;
  const holdsPage = ({ pageStart, pageEnd }: DocumentSectionSummary) =>
    pageNumber !== undefined &&
    pageStart !== null &&
    pageStart <= pageNumber &&
    pageNumber <= (pageEnd ?? pageStart);
  const candidates = [
    chapterIndex,
    sections.findIndex(({ id }) => id === sectionId),
    sections.findIndex(holdsPage),
    sections.findIndex(({ id }) => id === resumeSectionId),
  ];
  // With three sections, chapter index 9 and a `sectionId` at place 2 give [9, 2, -1, -1]; 9 has
  // no section, so 2 wins. The fallback 0 is returned for an empty list too, where it points at
  // nothing.
  return candidates.find((index) => sections[index]) ?? 0;
}

/** The chosen section with its sentences and translation, all from one edition of the document. */
export async function loadDocumentReaderSection(
  documentId: string,
  artifacts: DocumentReaderArtifacts,
  choice: DocumentSectionChoice,
  targetLanguage?: string,
  signal?: AbortSignal,
): Promise<LoadedDocumentSection> {
  const manifest = await readSourceManifest(documentId, artifacts, signal);
  const sections = manifest.sections.map(({ sectionId }) => {
    // Ids and order come from the manifest; the announced list only lends the title and pages.
    const shown = artifacts.sections.find((section) => section.sectionId === sectionId);
    return {
      id: sectionId,
      title: shown?.title ?? "",
      pageStart: shown?.pageStart ?? null,
      pageEnd: shown?.pageEnd ?? null,
    };
  });
  const sectionIndex = chooseSection(sections, choice);
  const entry = manifest.sections[sectionIndex];
  if (!entry)
    return {
      sectionIndex,
      sections,
      sourceSection: null,
      cues: null,
      translation: null,
      cueError: null,
      translationError: null,
    };

  // Of these two, only the text may reject the load by failing; the sentences are wrapped and
  // yield a message.
  const [sourceSection, cues] = await Promise.all([
    readSourceSection(documentId, artifacts, entry, signal),
    optionalArtifact(() => readCues(artifacts, manifest, entry, signal), "文档句子索引加载失败。", signal),
  ]);
  // Waits for the sentences, since their set checksum decides which translation fits; fetching
  // both at once would leave nothing to compare.
  const translation = targetLanguage
    ? await optionalArtifact(
        () =>
          readTranslation(artifacts, documentId, entry, cues.value?.cueSetChecksum, targetLanguage, signal),
        "文档译文加载失败。",
        signal,
      )
    : { value: null, error: null };
  // Checked once more because the signal may have been aborted after the last download ended.
  throwIfAborted(signal);
  return {
    sectionIndex,
    sections,
    sourceSection,
    cues: cues.value,
    translation: translation.value,
    cueError: cues.error,
    translationError: translation.error,
  };
}

/** The whole text, one section after another so that a long document does not flood the network. */
export async function readDocumentSections(
  documentId: string,
  artifacts: DocumentReaderArtifacts,
  signal?: AbortSignal,
) {
  const manifest = await readSourceManifest(documentId, artifacts, signal);
  const sections: DocumentSourceSection[] = [];
  // One failed section rejects the whole call, and the texts read so far are dropped.
  for (const entry of manifest.sections)
    sections.push(await readSourceSection(documentId, artifacts, entry, signal));
  return sections;
}
