/*
 * Takes one local file from validation to a submitted import. The file is hashed, a place in
 * storage is reserved under that hash, the bytes are put there, and a receipt built from the
 * reservation is submitted. Whatever fails between reservation and submission gives the place back
 * in the background. Once the submission is sent, only a definite refusal does so; any other error
 * is reported as an unknown outcome and leaves the place alone.
 */
import { z } from "zod";
import { throwIfAborted, waitWithSignal } from "@/platform/signals";
import { hashFile } from "@/server/storage/hash-file";
import { uploadToStorage } from "@/server/storage/upload";
import { wasRefused } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { StorageRefusal } from "./import-failure-text";
import { type LocalImportReceipt, LocalImportSubmissionUnknown } from "./import-receipt";
import {
  isMarkdownFile,
  type LocalDocumentType,
  type LocalImportAsset,
  type LocalUploadKind,
  validateLocalImportFile,
} from "./upload-rules";

/**
 * Hashing fills 0 to 40, uploading 40 to 95, and the submission the rest.
 */
export type LocalImportProgress = {
  phase: "hashing" | "uploading" | "finalizing";
  /** Of the whole import, as a whole number. */
  percent: number;
};

export type LocalImportOutcome = {
  kind: LocalUploadKind;
  /** What the server answered to the submission. */
  result: unknown;
  fileHash: string;
  fileName: string;
};

export type LocalImportRequest = {
  asset: LocalImportAsset;
  /** Of documents; "book" unless said otherwise. */
  documentType?: LocalDocumentType;
  onProgress?: (progress: LocalImportProgress) => void;
  /** Called between the upload and the submission, which waits for it. */
  onReadyToFinalize?: (receipt: LocalImportReceipt) => void | Promise<void>;
  /** Without effect from the submission on. */
  signal?: AbortSignal;
};

const reservationSchema = z.object({
  objectKey: z.string(),
  contentType: z.string(),
  checksumSha256: z.string().nullish(),
  cacheControl: z.string(),
  uploadSignedUrl: z.string(),
});
type Reservation = z.infer<typeof reservationSchema>;

function normalizeAsset({ name, size, mimeType, uri }: LocalImportAsset) {
  // Catches a missing size as well as zero and NaN, and leaves a plain number for the steps that
  // follow.
  if (!size || size < 0) throw new Error("Selected file size is unavailable.");
  // An empty type counts as none.
  return { name, size, mimeType: mimeType || undefined, uri };
}

type ReservationInput = { contentType?: string; fileHash: string; fileName: string; fileSize: number };

const createReservation = async (kind: LocalUploadKind, input: ReservationInput) =>
  reservationSchema.parse(
    await (kind === "media"
      ? trpcClient.files.createMyMediaUpload.mutate(input)
      : trpcClient.files.createMyDocumentUpload.mutate(input)),
  );

/** Places that are being given back, by the hash of their file, which gets the same place when it is uploaded again. */
const givenBack = new Map<string, AbortController>();

/**
 * The import does not wait for it, since what ended the upload may hold it up as well. A failure is only noted: the
 * learner has to hear of the one that came before.
 */
async function discardReservation(
  { kind, objectKey, fileHash }: Pick<LocalImportReceipt, "kind" | "objectKey" | "fileHash">,
  cause: unknown,
) {
  // Lets a later upload of the same file call this request off, which it finds through the hash.
  const change = new AbortController();
  givenBack.set(fileHash, change);
  const { discardMyMediaUpload, discardMyDocumentUpload } = trpcClient.files;
  const discard = kind === "media" ? discardMyMediaUpload : discardMyDocumentUpload;
  try {
    await discard.mutate({ objectKey }, { signal: change.signal });
  } catch (error) {
    // An aborted discard was called off by a new upload of the file and is no failure.
    if (!change.signal.aborted)
      console.warn("Failed to discard orphaned mobile local upload", { error, objectKey, cause });
  } finally {
    // A second discard of the same file may have put its own controller here meanwhile. Deleting
    // without the comparison would leave that one out of reach of the next upload.
    if (givenBack.get(fileHash) === change) givenBack.delete(fileHash);
  }
}

async function uploadReservedFile(
  uri: string,
  { uploadSignedUrl, cacheControl, contentType, checksumSha256 }: Reservation,
  onShare: (share: number) => void,
  signal?: AbortSignal,
) {
  if (!checksumSha256) throw new Error("上传校验值不可用。");
  const headers = {
    "cache-control": cacheControl,
    "content-type": contentType,
    "x-amz-checksum-sha256": checksumSha256,
  };
  const status = await uploadToStorage(uri, { uploadSignedUrl, headers }, { onProgress: onShare, signal });
  if (status < 200 || status >= 300) throw new StorageRefusal(status);
}

/**
 * Needs nothing but the receipt, so a submission can be made without the file at hand. The
 * document type is sent for documents only.
 */
export function finalizeLocalImport(receipt: LocalImportReceipt): Promise<unknown> {
  const { kind, contentType, fileHash, fileName, fileSize, objectKey, documentType } = receipt;
  const input = { contentType, fileHash, fileName, fileSize, objectKey };
  return kind === "media"
    ? trpcClient.episodeImports.createMineLocal.mutate(input)
    : trpcClient.documentImports.createMineLocal.mutate({ ...input, type: documentType });
}

/** Checks, hashes, uploads and submits one file. Every error has a message for the learner. */
export async function uploadLocalImport(request: LocalImportRequest): Promise<LocalImportOutcome> {
  const { documentType = "book", onProgress, onReadyToFinalize, signal } = request;
  throwIfAborted(signal);
  const { name: fileName, size: fileSize, mimeType, uri } = normalizeAsset(request.asset);
  const kind = validateLocalImportFile({ name: fileName, size: fileSize, mimeType });
  if (kind === "document" && documentType === "article" && !isMarkdownFile(fileName)) {
    throw new Error("文章仅支持 Markdown，请选择书籍分类。");
  }

  const fileHash = await hashFile(uri, {
    signal,
    onRead: (read, size) => {
      // The check on size avoids a division by zero, and the cap holds the phase at 40 should more
      // be read than the size promised.
      if (size > 0) onProgress?.({ phase: "hashing", percent: Math.min(40, Math.round((read / size) * 40)) });
    },
  });
  // Has to come before the new reservation: the server gives the same file the same place, and a
  // discard still on its way could take it from this upload.
  givenBack.get(fileHash)?.abort();
  const reserving = createReservation(kind, { contentType: mimeType, fileHash, fileName, fileSize });
  // An abort ends the waiting, not the request, so a place may still arrive afterwards and is then
  // given back. If the reservation itself failed, the inner chain has nothing to discard and its
  // error is swallowed, as the same one is thrown on here.
  const reservation = await waitWithSignal(reserving, signal).catch((error: unknown) => {
    // The learner did not wait for the place.
    reserving
      .then(({ objectKey }) => discardReservation({ kind, objectKey, fileHash }, error))
      .catch(() => {});
    throw error;
  });
  const { objectKey, contentType } = reservation;
  const receipt: LocalImportReceipt = {
    version: 1,
    kind,
    objectKey,
    fileName,
    fileSize,
    contentType,
    fileHash,
    documentType,
  };
  try {
    throwIfAborted(signal);
    // The share runs from 0 to 1; 0.2 gives 40 + 11 = 51.
    const onShare = (share: number) =>
      onProgress?.({ phase: "uploading", percent: 40 + Math.round(share * 55) });
    onShare(0);
    // The signal goes in twice: to the transfer, to stop it, and to the wait, which ends even if
    // the transfer is slow to react.
    await waitWithSignal(uploadReservedFile(uri, reservation, onShare, signal), signal);
    await onReadyToFinalize?.(receipt);
    // The last point at which leaving counts. The submission gets no signal, since aborting it
    // would not tell whether the server had taken it.
    throwIfAborted(signal);
  } catch (error) {
    void discardReservation(receipt, error);
    throw error;
  }

  onProgress?.({ phase: "finalizing", percent: 95 });
  try {
    const result = await finalizeLocalImport(receipt);
    onProgress?.({ phase: "finalizing", percent: 100 });
    return { kind, result, fileHash, fileName };
  } catch (error) {
    // Without a clear refusal the server may have accepted the file, and discarding the place
    // could pull it away from a running import.
    if (!wasRefused(error)) throw new LocalImportSubmissionUnknown(fileName, error);
    void discardReservation(receipt, error);
    throw error;
  }
}
