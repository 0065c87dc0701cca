/*
 * Checks a book's manifest before it is used, and decides from a request which chapter to open and
 * at what position. A position that was asked for goes before the one where reading stopped, and a
 * chapter number goes before the chapter of either. Positions count only for the content checksum
 * they were made with.
 */
import type { EbookLocator } from "@/model/ebook-locator";
import { isInChapter } from "@/reader/records/ebook-chapter-cfi";
import { validateEbookObjectReference } from "@/reader/records/ebook-objects";
import type { EbookReaderManifest } from "./ebook-artifacts";

type OpeningRequest = {
  chapterIndex?: number;
  sourceLocator?: EbookLocator;
  resumeLocator?: EbookLocator | null;
};

/** Refuses a manifest of another book, and one that names files outside of its own. */
export function checkManifest(manifest: EbookReaderManifest, documentId: string) {
  if (manifest.documentId !== documentId) throw new Error("EPUB 书籍 ID 校验失败。");
  if (manifest.layout !== "reflowable") throw new Error("这本固定版式书籍暂不支持在移动端阅读。");
  validateEbookObjectReference(documentId, manifest.package, "epub");
  for (const [index, { spineIndex, cues, translation }] of manifest.chapters.entries()) {
    // Chapters are looked up by their index in the list, so that index has to equal the
    // `spineIndex`.
    if (spineIndex !== index) throw new Error("EPUB 章节顺序校验失败。");
    validateEbookObjectReference(documentId, cues, "json");
    if (translation) validateEbookObjectReference(documentId, translation, "json");
  }
}

/** The place to open at, and its chapter. */
export function openingPlace(
  { contentChecksum, chapters }: EbookReaderManifest,
  { sourceLocator, resumeLocator, chapterIndex }: OpeningRequest,
) {
  if (sourceLocator && sourceLocator.contentChecksum !== contentChecksum) {
    throw new Error("书籍版本已变化，这个位置属于旧版本。请重新打开书籍。");
  }
  // An old place to resume from is dropped without an error, while an old `sourceLocator` has
  // thrown above.
  const position =
    sourceLocator ?? (resumeLocator?.contentChecksum === contentChecksum ? resumeLocator : null);
  const positionChapter = position
    ? chapters.findIndex(({ cfiBase }) => isInChapter(position.cfi, cfiBase))
    : -1;
  if (sourceLocator && positionChapter === -1) throw new Error("书籍位置不属于当前章节版本。");
  // With `chapterIndex` 3 and a position in chapter 1, chapter 3 opens and `positionChapter` stays
  // 1, so a caller can tell that the two differ. Without either, -1 becomes chapter 0, which the
  // next line refuses if the book has no chapters.
  const chapter = chapterIndex ?? Math.max(positionChapter, 0);
  if (!Number.isInteger(chapter) || !chapters[chapter]) throw new Error("无效的书籍章节。");
  return { position, positionChapter, chapter };
}
