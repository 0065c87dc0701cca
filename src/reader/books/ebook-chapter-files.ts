/*
 * Turns the chapters and translations named in a manifest into checked records. `readChapter` and
 * `readTranslations` share `readJson`, which downloads a file, compares its digest with the
 * manifest and only then parses it. Each then applies its schema and makes sure that the record
 * belongs to this version and chapter. Translations need the chapter's cues, so the chapter has to
 * be read first.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { throwIfAborted } from "@/platform/signals";
import {
  type EbookCanonicalChapter,
  type EbookCue,
  ebookCanonicalChapterSchema,
  ebookTranslationChapterSchema,
  isAnnouncedChapter,
} from "@/reader/records/ebook-records";
import { readEbookTranslationEntries } from "@/reader/records/ebook-translations";
import { downloaded } from "@/server/storage/downloaded";
import { type EbookReaderManifest, ebookArtifacts, type SelectArtifact } from "./ebook-artifacts";
import { pauseNow } from "./work-pace";

/** Reads the files of one version of a book, and gives out none that is not what the manifest announced. */
export function ebookChapterFiles(
  manifest: EbookReaderManifest,
  digest: (bytes: Uint8Array) => Promise<string>,
  refreshManifest?: () => Promise<unknown>,
) {
  const { contentChecksum, cueSetChecksum, targetLanguage } = manifest;
  const artifacts = ebookArtifacts(manifest, refreshManifest);

  /** Steps aside between its parts: a search reads one chapter after another while the learner goes on reading. */
  async function readJson(select: SelectArtifact, signal?: AbortSignal): Promise<unknown> {
    // The body is read inside the callback too, so that `downloaded` covers the whole transfer and
    // not just the arrival of the response.
    const bytes = await downloaded(async (limited) => {
      const response = await artifacts.fetch(select, limited);
      if (!response.ok)
        throw new Error(fillCopy("EPUB 章节加载失败（HTTP {status}）。", { status: response.status }));
      return new Uint8Array(await response.arrayBuffer());
    }, signal);
    // The digest is taken from the raw bytes, before decoding, and must come in the same notation
    // as the manifest's checksum. A file that differs is never parsed.
    if ((await digest(bytes)) !== select(manifest)?.checksum)
      throw new Error("EPUB 章节 checksum 校验失败。");
    await pauseNow();
    const record = JSON.parse(new TextDecoder().decode(bytes));
    await pauseNow();
    // The signal may have been aborted during the pauses, where nothing else looks at it; the
    // caller then gets an error and not a record it no longer wants.
    throwIfAborted(signal);
    return record;
  }

  async function readChapter(index: number, signal?: AbortSignal): Promise<EbookCanonicalChapter> {
    const expected = manifest.chapters[index];
    if (!expected) throw new Error("无效的书籍章节。");
    const chapter = ebookCanonicalChapterSchema.parse(
      await readJson(({ chapters }) => chapters[index]?.cues, signal),
    );
    // A matching digest proves only that this is the file the manifest points to. Here its content
    // is held against the book version and the chapter's own entry.
    if (!isAnnouncedChapter(chapter, contentChecksum, expected)) throw new Error("EPUB 章节版本校验失败。");
    return chapter;
  }

  /** By sentence; none for a chapter without a translation. */
  async function readTranslations(index: number, cues: readonly EbookCue[], signal?: AbortSignal) {
    // Without a translation, or with an index beyond the chapters, the result is an empty map and
    // nothing is downloaded.
    const translation = manifest.chapters[index]?.translation;
    if (!translation) return new Map<string, string>();
    const record = ebookTranslationChapterSchema.parse(
      await readJson(({ chapters }) => chapters[index]?.translation, signal),
    );
    // The chapter's own policy comes first; if it is `null` or absent, the one for the whole book
    // applies.
    const policy = translation.translationPolicyChecksum ?? manifest.translationPolicyChecksum;
    // `index` is a position in `manifest.chapters`, yet it is compared with `spineIndex`. So a
    // translated chapter must stand at its spine position: the record for `chapters[2]` has to
    // carry `spineIndex` 2.
    const isExpected =
      record.contentChecksum === contentChecksum &&
      record.cueSetChecksum === cueSetChecksum &&
      record.translationPolicyChecksum === policy &&
      record.targetLanguage === targetLanguage &&
      record.spineIndex === index;
    if (!isExpected) throw new Error("EPUB 译文版本校验失败。");
    return readEbookTranslationEntries(cues, record.translations);
  }

  // `current` is the manifest that the address is being looked up in, so a renewed one supplies
  // its new address.
  const fetchPackage = (signal: AbortSignal) => artifacts.fetch((current) => current.package, signal);
  return { readChapter, readTranslations, fetchPackage };
}
