import type { EbookLocator } from "./ebook-locator";
import { type PdfLocator, pdfLocatorSchema } from "./pdf-locator";
import { compactRecord } from "./record-fields";

/** Where a saved word or sentence comes from. Nothing of it is set for a text without a source. */
export type LearningSource = {
  episodeId?: string | null;
  episodeName?: string | null;
  /** Seconds, like the end. */
  episodeStartTime?: number | null;
  episodeEndTime?: number | null;
  documentId?: string | null;
  documentSectionId?: string | null;
  /** The rest of a document's position names one sentence of it. */
  documentBlockId?: string | null;
  documentCueKey?: string | null;
  documentCueSetChecksum?: string | null;
  documentStartOffset?: number | null;
  documentEndOffset?: number | null;
  /** A place in a book or PDF, which stands in for section and sentence. */
  ebookLocator?: EbookLocator | null;
  pdfLocator?: PdfLocator | null;
};

export function episodeSourceInput(source: LearningSource) {
  const { episodeId, episodeName, episodeStartTime, episodeEndTime } = source;
  if (!episodeId) return undefined;
  return { episodeId, ...compactRecord({ episodeName, episodeStartTime, episodeEndTime }) };
}

export function documentSourceInput(source: LearningSource) {
  const { documentId, documentSectionId, ebookLocator, pdfLocator } = source;
  if (!documentId || ebookLocator || pdfLocator) return undefined;
  return { documentId, ...compactRecord({ documentSectionId }) };
}

/** A sentence is stored with its place in the text, so every part of it must be there. */
export function sentenceDocumentSourceInput(source: LearningSource) {
  const { documentId, documentSectionId, ebookLocator, pdfLocator } = source;
  const blockId = source.documentBlockId;
  const cueKey = source.documentCueKey;
  const cueSetChecksum = source.documentCueSetChecksum;
  const startOffset = source.documentStartOffset ?? undefined;
  const endOffset = source.documentEndOffset ?? undefined;
  if (!documentId || !documentSectionId || ebookLocator || pdfLocator) return undefined;
  if (!blockId || !cueKey || !cueSetChecksum) return undefined;
  if (startOffset === undefined || endOffset === undefined) return undefined;
  return { documentId, documentSectionId, blockId, cueKey, cueSetChecksum, startOffset, endOffset };
}

export const ebookSourceInput = ({ documentId, ebookLocator }: LearningSource) =>
  documentId && ebookLocator ? { documentId, ebookLocator } : undefined;

export const pdfSourceInput = ({ documentId, pdfLocator }: LearningSource) =>
  documentId && pdfLocator ? { documentId, pdfLocator: pdfLocatorSchema.parse(pdfLocator) } : undefined;

/** The source of a word as the server takes it; a document's position travels in exactly one of the forms. */
export const wordSourceInput = (source: LearningSource) => ({
  episodeSource: episodeSourceInput(source),
  documentSource: documentSourceInput(source),
  ebookSource: ebookSourceInput(source),
  pdfSource: pdfSourceInput(source),
});
