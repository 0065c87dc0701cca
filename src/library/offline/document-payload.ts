/*
 * Fetches a document and returns what its offline copy must hold. A text document comes back
 * together with its sections; for a book the manifest is returned, while the package and the
 * chapters are written into the folder as files. Saved books are read back through the same
 * `ebookFileName`, so a change to the names also affects copies that are already there.
 */
import { isEbookFormat } from "@/model/document-formats";
import { asRecord, asString } from "@/model/record-fields";
import type { FileStore } from "@/platform/file-store-contract";
import { readDocumentSections } from "@/reader/records/document-sections";
import { createOriginalEbookArtifactSession } from "@/reader/records/original-artifacts";
import { type OriginalArtifactRequest, originalEbookManifestSchema } from "@/reader/records/original-book";
import { readArtifactAddresses } from "@/reader/records/queries";
import { trpcClient } from "@/server/transport/procedure-client";

/** The name of a book's file in the folder of its copy. */
export const ebookFileName = (request: OriginalArtifactRequest) =>
  request.kind === "package" ? "book.epub" : `chapter-${request.index}.json`;

/** Saves the text of a document, or the files of a book. */
export async function writeDocument(files: FileStore, folder: string, documentId: string) {
  const document = asRecord(await trpcClient.documents.get.query({ id: documentId }));
  // Refused before anything is written, as is an answer without a usable id.
  if (!asString(document.id) || document.format === "pdf") throw new Error("此文档无法下载。");
  if (isEbookFormat(document.format))
    return {
      kind: "document",
      format: "epub",
      document,
      manifest: await writeEbook(files, folder, documentId),
    };
  const sections = await readDocumentSections(documentId, await readArtifactAddresses(documentId));
  return { kind: "document", format: "text", document, sections };
}

async function writeEbook(files: FileStore, folder: string, documentId: string) {
  const readManifest = () => trpcClient.documents.getEbookReaderManifest.query({ documentId });
  // A manifest that does not fit the schema throws here, before the first file is written.
  const manifest = originalEbookManifestSchema.parse(await readManifest());
  const session = createOriginalEbookArtifactSession({
    manifest,
    documentId,
    fetcher: fetch,
    refreshManifest: readManifest,
    signal: new AbortController().signal,
  });
  // One after another: a package alone may take up 64 MB of memory.
  const save = async (request: OriginalArtifactRequest) =>
    files.write(`${folder}/${ebookFileName(request)}`, await session.read(request));
  await save({ kind: "package" });
  // The spine index names the file, not the place in this list: spine index 4 becomes
  // chapter-4.json even if it is the first chapter.
  for (const { spineIndex } of manifest.chapters) await save({ kind: "chapter", index: spineIndex });
  return manifest;
}
