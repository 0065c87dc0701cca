import { File } from "expo-file-system";
import { cacheFolders } from "./cache-folders";
import { cacheFiles } from "./file-store";

/**
 * Deletes what a picker has copied for the app, once it is needed no more. Other addresses than a file's belong to
 * another app, which has only lent them.
 */
export function forgetPicked(uri: string) {
  if (!uri.startsWith("file:")) return;
  try {
    const copy = new File(uri);
    if (copy.exists) copy.delete();
  } catch {
    // `clearEarlierCopies` will find it.
  }
}

const { pickedPhotos, pickedFiles, sharedFiles } = cacheFolders;
const clear = (...folders: string[]) =>
  Promise.allSettled(folders.map((folder) => cacheFiles.remove(folder)));

let cleared = false;

/** An app that was closed by the system had no time to tidy up. To be called before each choice. */
export async function clearEarlierCopies() {
  if (cleared) return;
  cleared = true;
  await clear(pickedPhotos, pickedFiles);
}

/** For the end of a session: the screens that could need a copy end with it. */
export const clearAllCopies = () => clear(pickedPhotos, pickedFiles, sharedFiles);
