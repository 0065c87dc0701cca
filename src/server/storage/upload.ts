import { putFile, type UploadOptions } from "@/platform/file-upload";
import { throwIfAborted } from "@/platform/signals";

type ReservedPlace = { uploadSignedUrl: string; headers: Record<string, string> };

/** Sends a file to the place that the server has reserved for it. Gives the status of the storage's answer. */
export async function uploadToStorage(
  uri: string,
  { uploadSignedUrl, headers }: ReservedPlace,
  options: UploadOptions = {},
) {
  const { signal } = options;
  throwIfAborted(signal);
  const status = await putFile(uri, uploadSignedUrl, headers, options).catch((error: unknown) => {
    // Each platform has its own words for a cancelled transfer.
    throwIfAborted(signal);
    throw error;
  });
  throwIfAborted(signal);
  return status;
}
