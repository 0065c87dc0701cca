import { z } from "zod";
import { throwIfAborted, withinLimit } from "@/platform/signals";
import { trpcClient } from "@/server/transport/procedure-client";
import type { LocalImportReceipt } from "./import-receipt";
import { finalizeLocalImport } from "./upload-local-import";

/**
 * "pending": the file is with the server and no import exists yet. "submitted": there is one. "unavailable": the server
 * knows of no such file.
 */
export type LocalSubmissionStatus = string;

const statusLimitMs = 12_000;

/** Gives up after a while: until it has ended the learner can start nothing else. */
export async function readLocalSubmissionStatus(
  { kind, objectKey }: LocalImportReceipt,
  signal?: AbortSignal,
): Promise<LocalSubmissionStatus> {
  const router = kind === "media" ? trpcClient.episodeImports : trpcClient.documentImports;
  const status = await withinLimit(
    statusLimitMs,
    (limited): Promise<unknown> => router.localSubmissionStatus.query({ objectKey }, { signal: limited }),
    signal,
  );
  return z.string().parse(status);
}

/** Submits a file that lies with the server, unless the server has done so already. */
export async function resumeLocalImportSubmission(
  receipt: LocalImportReceipt,
  signal?: AbortSignal,
): Promise<LocalSubmissionStatus> {
  const status = await readLocalSubmissionStatus(receipt, signal);
  throwIfAborted(signal);
  if (status !== "pending") return status;
  try {
    await finalizeLocalImport(receipt);
    return "submitted";
  } catch (error) {
    // Only the answer may have been lost.
    if ((await readLocalSubmissionStatus(receipt, signal)) === "submitted") return "submitted";
    throw error;
  }
}
