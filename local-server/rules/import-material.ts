/*
 * Turns an uploaded file into the record of a document or an episode. Both makers begin with the
 * fields that shared takes from the task, read the stored file for its length and names, and throw
 * an ImportFailure when it is of no use. They return the record without adding it to the world, so
 * the caller can make it once to measure it and again to keep it. A video from a web address ends
 * in a failure.
 */
import { createHash } from "node:crypto";
import { mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { BilibiliImportError } from "../../src/imports/bilibili-failures";
import { canonicalizeSource } from "../../src/imports/source-rules";
import { documentFileStem } from "../../src/model/document-file-names";
import { documentFormatDefinitions } from "../../src/model/document-formats";
import { documentAssetObjectKey } from "../../src/server/storage/object-keys";
import { storedBook } from "../reader/stored-books";
import { storedDocument } from "../reader/stored-documents";
import type { ImportTask } from "../records/imports";
import { materialFolder } from "../records/material-manifest";
import type { OwnDocument, OwnEpisode } from "../records/own-material";
import { type ImportContext, storedUpload } from "./import-uploads";
import { readRecording } from "./recording-length";

/** Ends a task with a code that the app may know. */
export class ImportFailure extends Error {
  constructor(
    readonly step: string,
    readonly code: string,
    message = "",
  ) {
    super(message);
  }
}

const languages: Record<string, string> = { zh: "chinese", ja: "japanese", ko: "korean", fr: "french" };
/**
 * Only the part before the first hyphen counts: "zh-Hant" gives "chinese", while an unlisted "de"
 * gives "english".
 */
const languageName = (tag: string) => languages[tag.split("-")[0]?.toLowerCase() ?? ""] ?? "english";

/**
 * The id "dim_ab12" yields the number "ab12", from which the makers build "doc_ab12" or
 * "epi_ab12". Making the same task twice therefore gives the same id.
 */
const shared = ({ id, ownerId, createdAt }: ImportTask) => ({
  ownerId,
  createdAt,
  updatedAt: createdAt,
  /** Tasks and what comes of them share the number. */
  number: id.split("_")[1],
  author: "",
  description: "",
  level: null,
  tags: [],
  language: "english",
  cover: null,
  processingWorkflow: null,
});

async function storeCover(
  context: ImportContext,
  documentId: string,
  cover: { path: string; body: Uint8Array },
) {
  // The checksum is part of the key's input, so storing the same cover again for the same document
  // reuses its place.
  const checksum = createHash("sha256").update(cover.body).digest("hex");
  const objectKey = documentAssetObjectKey({ documentId, checksum, extension: cover.path });
  const file = storedUpload(context, objectKey);
  await mkdir(path.dirname(file), { recursive: true });
  await writeFile(file, cover.body);
  return objectKey;
}

/** The document that an uploaded file becomes, measured by really making it. */
export async function importedDocument(context: ImportContext, task: ImportTask, objectKey: string) {
  const definition = documentFormatDefinitions.find(({ format }) => format === task.format);
  // Unknown formats stop here too, before the file is read.
  if (!definition || definition.processing === "calibre")
    throw new ImportFailure("转换电子书", "CALIBRE_UNAVAILABLE");
  const { number, ...fields } = shared(task);
  // The readers below take a document record to find the file, so a draft with zero counts has to
  // exist before anything is measured.
  const document: OwnDocument = {
    ...fields,
    id: `doc_${number}`,
    type: task.type === "article" ? "article" : "book",
    title: documentFileStem(task.title),
    format: definition.format,
    wordCount: 0,
    sectionCount: 0,
    pageCount: null,
    material: path.relative(materialFolder, storedUpload(context, objectKey)),
    sourceUrl: "",
  };
  if (definition.processing === "markdown") {
    const made = storedDocument(document, context.origin);
    if (!made?.wordCount) throw new ImportFailure("读取文本", "TEXT_EMPTY", "There is no text in this file.");
    return { ...document, wordCount: made.wordCount, sectionCount: made.sections.length };
  }
  // The reader may give nothing at all or a promise that fails; both end as undefined and so in
  // the same failure.
  const book = await storedBook(document)?.catch(() => undefined);
  if (!book) throw new ImportFailure("读取电子书", "CALIBRE_INVALID");
  // What the book says of itself wins over the draft; without a title of its own it keeps the one
  // from the file name.
  return {
    ...document,
    title: book.title || document.title,
    author: book.author ?? "",
    language: languageName(book.language),
    wordCount: book.wordCount,
    sectionCount: book.chapters.length,
    cover: book.cover ? await storeCover(context, document.id, book.cover) : null,
  };
}

/** The episode that an uploaded recording becomes. It has no subtitles: this server cannot write down what is said. */
export async function importedEpisode(
  context: ImportContext,
  task: ImportTask,
  objectKey: string,
): Promise<OwnEpisode> {
  const recording = await readRecording(storedUpload(context, objectKey));
  if (!recording) throw new ImportFailure("读取媒体", "MEDIA_INVALID", "This recording cannot be read.");
  const { duration, title, artist } = recording;
  if (!duration) throw new ImportFailure("读取媒体", "MEDIA_EMPTY", "This recording has no length.");
  const { number, ...fields } = shared(task);
  const source = { sourceType: "local", sourceObjectKey: objectKey };
  // Without a title in the recording the task's title serves, less its last extension:
  // "talk.part1.mp3" becomes "talk.part1". The duration is in whole seconds and at least 1, so 0.3
  // becomes 1 and 61.6 becomes 62.
  return {
    ...fields,
    id: `epi_${number}`,
    type: task.type === "video" ? "video" : "audio",
    name: title || task.title.replace(/\.[^.]*$/, ""),
    subtitle: "",
    author: artist ?? "",
    duration: Math.max(1, Math.round(duration)),
    media: objectKey,
    subtitles: {},
    downloadUrl: "",
    sourceUrl: canonicalizeSource({ ...source, localMediaBaseUrl: `${context.origin}/storage` }).sourceUrl,
    status: "ready",
  };
}

/** There is no way from here to the sites, and no video without them. */
export function fetchVideo(url: string): never {
  if (url.includes("bilibili.com")) {
    const { code, message } = new BilibiliImportError("BILIBILI_FETCH_FAILED");
    // The code and message move into an ImportFailure because advanceOnce reports any other error
    // as INTERNAL.
    throw new ImportFailure("获取视频", code, message);
  }
  throw new ImportFailure("获取视频", "VIDEO_SITE_UNREACHABLE", "This server cannot reach video sites.");
}
