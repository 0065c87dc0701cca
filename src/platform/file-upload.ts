import { File, UploadType } from "expo-file-system";
import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";
import { isAppActive, subscribeAppActive } from "./app-state";
import { backOnline } from "./background-download";
import { waitWithSignal } from "./signals";

export type UploadOptions = {
  /** The share that has been sent, from 0 to 1. */
  onProgress?: (share: number) => void;
  signal?: AbortSignal;
};

/**
 * Sends a local file as the raw body of one PUT, with these headers only. Gives the status of the answer. The system
 * streams the file from the disk. An iPhone goes on while another app is in front; Android soon cuts the connection, and
 * all is sent again when the learner is back.
 */
export async function putFile(
  uri: string,
  address: string,
  headers: Record<string, string>,
  { onProgress, signal }: UploadOptions = {},
) {
  const send = () =>
    new File(uri)
      .createUploadTask(address, {
        httpMethod: "PUT",
        uploadType: UploadType.BINARY_CONTENT,
        sessionType: "background",
        headers,
        signal,
        onProgress: ({ bytesSent, totalBytes }) => {
          if (totalBytes > 0) onProgress?.(bytesSent / totalBytes);
        },
      })
      .uploadAsync();
  let wasLeft = false;
  const unsubscribe = subscribeAppActive(() => {
    wasLeft = true;
  });
  // A phone that locks itself leaves the app, too.
  activateKeepAwakeAsync(uri).catch(() => {});
  try {
    for (;;) {
      wasLeft = !isAppActive();
      try {
        return (await send()).status;
      } catch (cause) {
        // Each system has its own words, which tell neither the app nor the learner anything.
        if (!wasLeft) throw new TypeError("Network request failed", { cause });
        await waitWithSignal(backOnline(), signal);
      }
    }
  } finally {
    unsubscribe();
    deactivateKeepAwake(uri).catch(() => {});
  }
}
