/*
 * Manages the places where learners put files before importing them. reserveUpload checks what is
 * said about a file, derives its object key, records the reservation and returns a signed address.
 * Later checks find that reservation by key and owner and compare the file's real size with the
 * promised one. The submitted flag starts as false here and is only read by the other functions.
 */
import { createHash } from "node:crypto";
import { rm } from "node:fs/promises";
import { z } from "zod";
import { validateLocalImportFile } from "../../src/imports/upload-rules";
import { documentFormatFromFileName } from "../../src/model/document-file-names";
import {
  documentImportSourceObjectKey,
  localImportSourceObjectKey,
  transientObjectCacheControl,
} from "../../src/server/storage/object-keys";
import { contentTypeOf, fileSize, fileWithin } from "../http/send-file";
import { signedUploadUrl } from "../http/signed-urls";
import type { ImportUpload, UploadKind } from "../records/imports";
import { type Context, type LearnerContext, refusal } from "../trpc";

export type ImportContext = LearnerContext & Pick<Context, "uploadFolder" | "generationDelay">;

/**
 * The hash must be 64 lower-case hex digits: it goes into the key as text, so another spelling
 * would name another place.
 */
export const uploadInput = z.object({
  contentType: z.string().optional(),
  fileHash: z.string().regex(/^[0-9a-f]{64}$/),
  fileName: z.string().min(1),
  fileSize: z.int().min(1),
});

export const storedUpload = ({ uploadFolder }: Pick<Context, "uploadFolder">, objectKey: string) => {
  const file = fileWithin(uploadFolder, objectKey);
  if (!file) throw new Error(`${objectKey} leads out of the uploads`);
  return file;
};

export const findUpload = ({ world, user }: LearnerContext, objectKey: string) =>
  world.imports.uploads.find((upload) => upload.objectKey === objectKey && upload.ownerId === user.id);

/** The same file of the same learner gets the same place: that is how it is known again. */
export function reserveUpload(context: ImportContext, kind: UploadKind, input: z.infer<typeof uploadInput>) {
  const { fileHash, fileName, fileSize: size, contentType: mimeType } = input;
  try {
    // A file that fails the check and one of the wrong kind both reach the learner as BAD_REQUEST
    // with the message.
    if (validateLocalImportFile({ name: fileName, size, mimeType }) !== kind)
      throw new Error("This is the place for another kind of file");
  } catch (error) {
    throw refusal("BAD_REQUEST", (error as Error).message);
  }
  // The learner's id goes into the hash, so two learners with the same file get different places.
  const upload = createHash("sha256").update(`${context.user.id} ${fileHash}`).digest("hex").slice(0, 32);
  const format = documentFormatFromFileName(fileName);
  const objectKey = format
    ? documentImportSourceObjectKey(upload, format.canonicalExtension)
    : localImportSourceObjectKey(upload, fileName);
  const contentType = format?.contentType ?? contentTypeOf(fileName);
  const reserved: ImportUpload = {
    objectKey,
    kind,
    fileHash,
    fileName,
    contentType,
    ownerId: context.user.id,
    fileSize: size,
    submitted: false,
  };
  const { imports } = context.world;
  // A new reservation replaces the old one for the same key, which keeps one entry per place.
  imports.uploads = [...imports.uploads.filter((known) => known.objectKey !== objectKey), reserved];
  // The same 32 bytes in another spelling: 64 hex digits become 44 base64 characters.
  const checksumSha256 = Buffer.from(fileHash, "hex").toString("base64");
  return {
    objectKey,
    contentType,
    checksumSha256,
    cacheControl: transientObjectCacheControl,
    uploadSignedUrl: signedUploadUrl(context, objectKey, checksumSha256),
  };
}

/** Gives the place back. A file that an import is made of stays. */
export async function discardUpload(context: ImportContext, objectKey: string) {
  const upload = findUpload(context, objectKey);
  if (!upload || upload.submitted) return;
  const { imports } = context.world;
  imports.uploads = imports.uploads.filter((other) => other !== upload);
  // Reserving the same file again sets submitted back to false, so the flag alone cannot tell
  // whether an import uses the file.
  const inUse = imports.tasks.some(({ source }) => "objectKey" in source && source.objectKey === objectKey);
  // With force, a file that has not arrived causes no error.
  if (!inUse) await rm(storedUpload(context, objectKey), { force: true });
}

/**
 * A file that is only partly there has another size and so has not arrived.
 */
export const hasArrived = async (context: ImportContext, upload: ImportUpload) =>
  (await fileSize(storedUpload(context, upload.objectKey))) === upload.fileSize;

export async function submissionStatus(context: ImportContext, objectKey: string) {
  const upload = findUpload(context, objectKey);
  if (upload?.submitted) return "submitted";
  return upload && (await hasArrived(context, upload)) ? "pending" : "unavailable";
}
