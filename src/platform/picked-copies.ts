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

let cleared = false;

/** An app that was closed by the system had no time to tidy up. To be called before each choice. */
export async function clearEarlierCopies() {
  if (cleared) return;
  cleared = true;
  const { pickedPhotos, pickedFiles } = cacheFolders;
  await Promise.allSettled([pickedPhotos, pickedFiles].map((folder) => cacheFiles.remove(folder)));
}
