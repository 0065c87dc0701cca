/*
 * Turns the bytes of an EPUB file into the records that make up a book. The order in `makeBook`
 * matters: chapters are mended before the archive is packed, the archive's checksum goes into the
 * content checksum, and that goes into the cues of each chapter. The checksum of the cue set needs
 * the keys of all chapters, and only then can translations be stored, since they carry it.
 */
import { createHash } from "node:crypto";
import { generateEbookCues } from "../../src/reader/books/ebook-cues";
import { readEbookSource } from "../../src/reader/books/ebook-source";
import {
  type EbookCanonicalChapter,
  type EbookCue,
  type EbookTranslationChapter,
  ebookProcessorVersion,
  ebookSegmentationVersion,
} from "../../src/reader/records/ebook-records";
import type { EbookToc } from "../../src/reader/records/ebook-toc";
import {
  translationPolicyChecksum,
  validateEbookTranslations,
} from "../../src/reader/records/ebook-translations";
import { countLearningWords } from "../../src/study/activity/word-count";
import { packBook } from "./book-archive";
import { readBookContents } from "./book-contents";
import { readBookPackage } from "./book-package";
import { canonicalXhtml } from "./book-xhtml";

/** A record of the book as the object storage keeps it. */
export type BookObject = { checksum: string; body: Uint8Array };

export type MadeBook = {
  title: string;
  author: string | null;
  language: string;
  layout: "reflowable" | "pre-paginated";
  cover: { path: string; body: Uint8Array } | undefined;
  /**
   * Changes with the packed archive or with the version of the processor.
   */
  contentChecksum: string;
  /**
   * Covers the version of the segmentation and the keys of all cues in reading order.
   */
  cueSetChecksum: string;
  toc: EbookToc;
  /**
   * The archive as packed anew, not the file that was given.
   */
  package: BookObject;
  wordCount: number;
  chapters: (Pick<EbookCanonicalChapter, "spineIndex" | "spineHref" | "cfiBase"> & {
    cues: BookObject;
    /** By target language, where every sentence of the chapter has a translation. */
    translations: Map<string, BookObject>;
  })[];
  /**
   * The policy checksum by target language. It is there for each translator, even if no chapter
   * could be translated in full.
   */
  translationPolicies: Map<string, string>;
};

export type BookTranslation = {
  targetLanguage: string;
  /**
   * Undefined means that there is no translation, and an empty string is treated the same way.
   */
  translate: (sentence: string) => string | undefined;
};

const sha256 = (data: string | Uint8Array) => createHash("sha256").update(data).digest("hex");

/**
 * The checksum is taken over the very bytes that are returned, so even another order of the
 * record's fields would change it.
 */
function stored(record: object): BookObject {
  const body = new TextEncoder().encode(JSON.stringify(record));
  return { checksum: sha256(body), body };
}

/** What it stands for has no translation of its own here, so the markers follow the text. */
const withMarkers = (text: string, { translationInput }: EbookCue) =>
  text + (translationInput?.markers ?? []).map(({ token }) => token).join("");

function translateChapter(
  { contentChecksum, spineIndex, cues }: EbookCanonicalChapter,
  { targetLanguage, translate }: BookTranslation,
  set: Pick<EbookTranslationChapter, "cueSetChecksum" | "translationPolicyChecksum">,
) {
  const translations = cues.flatMap((cue) => {
    const text = translate(cue.text);
    return text ? { cueKey: cue.cueKey, text: withMarkers(text, cue) } : [];
  });
  // All or nothing: nine translations for ten cues give no record, and neither does a chapter
  // without cues.
  if (cues.length === 0 || translations.length < cues.length) return undefined;
  // Its result is not used, so only an exception keeps a record from being stored.
  validateEbookTranslations(cues, translations);
  return stored({ schemaVersion: 1, contentChecksum, ...set, targetLanguage, spineIndex, translations });
}

/** Makes all that the app reads of a book out of its EPUB file, or says what is wrong with the file. */
export async function makeBook(file: Uint8Array, translators: BookTranslation[] = []): Promise<MadeBook> {
  const book = await readBookPackage(file);
  const documents = new Map<string, string>();
  // Keyed by path, so a file that the spine names again keeps its first place and remains one
  // chapter. The order of the map is the reading order used below.
  for (const { path } of book.spine) documents.set(path, canonicalXhtml(await book.read(path)));
  const packed = await packBook(book, documents);
  const packageChecksum = sha256(packed);
  const contentChecksum = sha256(`${ebookProcessorVersion}\n${packageChecksum}`);

  const chapters: EbookCanonicalChapter[] = [];
  let wordCount = 0;
  for (const [spineHref, xhtml] of documents) {
    // Counts the distinct chapters made so far, beginning with 0.
    const spineIndex = chapters.length;
    // Elements have even numbers in such addresses, so the first chapter gets /6/2 and the third
    // /6/6.
    const cfiBase = `epubcfi(/6/${(spineIndex + 1) * 2})`;
    const source = readEbookSource(xhtml);
    const place = { contentChecksum, spineIndex, spineHref };
    const cues = await generateEbookCues({ ...place, source, base: cfiBase, language: book.language });
    // The line breaks keep the last word of one cue apart from the first word of the next.
    wordCount += countLearningWords(cues.map(({ text }) => text).join("\n"));
    chapters.push({ schemaVersion: 1, ...place, cfiBase, cues, xhtml });
  }
  const cueKeys = chapters.flatMap(({ cues }) => cues.map(({ cueKey }) => cueKey));
  // The version comes first, so a new way of cutting gives a new checksum even where the keys are
  // the same.
  const cueSetChecksum = sha256([ebookSegmentationVersion, ...cueKeys].join("\n"));

  const translationPolicies = new Map<string, string>();
  for (const { targetLanguage } of translators) {
    // Describes how the translations came about. Within one book, only the target language differs
    // between the policies.
    const policy = {
      provider: "local",
      model: "parallel-texts",
      promptVersion: "1",
      sourceLanguage: book.language,
      targetLanguage,
      segmentationVersion: ebookSegmentationVersion,
      contextVersion: "1",
      parameters: {},
    };
    translationPolicies.set(targetLanguage, await translationPolicyChecksum(policy));
  }

  return {
    title: book.title,
    author: book.author,
    language: book.language,
    layout: book.layout,
    cover: book.cover && { path: book.cover.path, body: await book.read(book.cover.path) },
    contentChecksum,
    cueSetChecksum,
    wordCount,
    translationPolicies,
    toc: await readBookContents(book),
    package: { checksum: packageChecksum, body: packed },
    chapters: chapters.map((chapter) => ({
      spineIndex: chapter.spineIndex,
      spineHref: chapter.spineHref,
      cfiBase: chapter.cfiBase,
      cues: stored(chapter),
      translations: new Map(
        translators.flatMap((translator) => {
          // The loop above has set a policy for each translator, so the empty string only
          // satisfies the type.
          const policy = translationPolicies.get(translator.targetLanguage) ?? "";
          const set = { cueSetChecksum, translationPolicyChecksum: policy };
          const translated = translateChapter(chapter, translator, set);
          // A language in which the chapter is incomplete is left out of the map, rather than
          // being present without a value.
          return translated ? [[translator.targetLanguage, translated]] : [];
        }),
      ),
    })),
  };
}
