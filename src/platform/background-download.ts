import { DownloadTask, File } from "expo-file-system";
import { isAppActive, subscribeAppActive } from "./app-state";

const inFront = () =>
  new Promise<void>((resolve) => {
    if (isAppActive()) return resolve();
    const end = subscribeAppActive(() => {
      end();
      resolve();
    });
  });

/**
 * Downloads to a file also while the phone is locked. An iPhone goes on by itself. Android cuts the connection after some
 * minutes; the rest is fetched when the learner is back, as long as each try brings something.
 */
export async function downloadInBackground(url: string, part: File, signal?: AbortSignal) {
  const options = { sessionType: "background", signal } as const;
  let received = 0;
  let download = () => File.createDownloadTask(url, part, options).downloadAsync();
  for (;;) {
    try {
      return await download();
    } catch (error) {
      // An iPhone keeps what has come to itself until all of it is there.
      const size = part.exists ? part.size : 0;
      if (signal?.aborted || size <= received) throw error;
      received = size;
      await inFront();
      const rest = { url, fileUri: part.uri, isDirectory: false, resumeData: String(size) };
      download = () => DownloadTask.fromSavable(rest, options).resumeAsync();
    }
  }
}
