import { File, UploadType } from "expo-file-system";

export type UploadOptions = {
  /** The share that has been sent, from 0 to 1. */
  onProgress?: (share: number) => void;
  signal?: AbortSignal;
};

/**
 * Sends a local file as the raw body of one PUT, with these headers only. Gives the status of the answer. The system
 * streams the file from the disk, and goes on while another app is in front.
 */
export async function putFile(
  uri: string,
  address: string,
  headers: Record<string, string>,
  { onProgress, signal }: UploadOptions = {},
) {
  const task = new File(uri).createUploadTask(address, {
    httpMethod: "PUT",
    uploadType: UploadType.BINARY_CONTENT,
    sessionType: "background",
    headers,
    signal,
    onProgress: ({ bytesSent, totalBytes }) => {
      if (totalBytes > 0) onProgress?.(bytesSent / totalBytes);
    },
  });
  try {
    return (await task.uploadAsync()).status;
  } catch (cause) {
    // Each system has its own words, which tell neither the app nor the learner anything.
    throw new TypeError("Network request failed", { cause });
  }
}
