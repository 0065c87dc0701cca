import { File } from "expo-file-system";
import { cacheFolders } from "./cache-folders";
import { cacheFiles } from "./file-store";

/**
 * Deletes what a picker has copied for the app, once it is needed no more. Other addresses than a file's belong to
 * another app, which has only lent them.
 */
export function deletePickedCopy(uri: string) {
  if (!uri.startsWith("file:")) return;
  try {
    const copy = new File(uri);
    if (copy.exists) copy.delete();
  } catch {
    // `clearAllCopies` will find it.
  }
}

/**
 * Deletes whatever was chosen or shared. The system may have closed the app before it had tidied up, and a choice may have
 * failed halfway.
 */
export async function clearAllCopies() {
  const { pickedPhotos, pickedFiles, stagedFiles, sharedCopies } = cacheFolders;
  const folders = [pickedPhotos, pickedFiles, stagedFiles, sharedCopies];
  await Promise.allSettled(folders.map((folder) => cacheFiles.remove(folder)));
}
