import { DownloadTask, File } from "expo-file-system";
import { isAppActive, subscribeAppActive } from "./app-state";

const options = { sessionType: "background" } as const;

/** A phone that wakes up needs some seconds to find its network. */
const fruitlessTries = 5;
const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 3_000));

const inFront = () =>
  new Promise<void>((resolve) => {
    if (isAppActive()) return resolve();
    const end = subscribeAppActive(() => {
      end();
      resolve();
    });
  });

/** Until the learner is back, and their phone has had time to find its network. */
export const backOnline = () => inFront().then(pause);

/**
 * Downloads to a file also while the phone is locked. An iPhone goes on by itself. Android cuts the connection after some
 * time; the rest is fetched when the learner is back, from an address that `renew` gives.
 */
export async function downloadInBackground(url: string, part: File, renew: () => Promise<string>) {
  let received = 0;
  let failures = 0;
  let download = () => File.createDownloadTask(url, part, options).downloadAsync();
  for (;;) {
    try {
      return await download();
    } catch (error) {
      // An iPhone keeps what has come to itself until all of it is there.
      const size = part.exists ? part.size : 0;
      failures = size > received ? 0 : failures + 1;
      if (size === 0 || failures === fruitlessTries) throw error;
      received = size;
      await inFront();
      if (failures > 0) await pause();
      download = async () => {
        const rest = { url: await renew(), fileUri: part.uri, isDirectory: false, resumeData: String(size) };
        return DownloadTask.fromSavable(rest, options).resumeAsync();
      };
    }
  }
}
