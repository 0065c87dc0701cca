import { randomUUID } from "expo-crypto";
import { cacheFolders } from "@/platform/cache-folders";
import { cacheFiles } from "@/platform/file-store";
import type { FileStore } from "@/platform/file-store-contract";

/**
 * Copies a file that another app or the file picker has lent to where it stays until its import is over; the caller
 * deletes the folder then. The file's own name may hold what no address can, so the copy keeps only its ending.
 */
export async function stageFile(
  source: string,
  name: string,
  files: Pick<FileStore, "copyFrom" | "remove" | "address" | "size"> = cacheFiles,
) {
  const staging = `${cacheFolders.stagedFiles}/${randomUUID()}`;
  const path = `${staging}/file${/\.[a-z0-9]{1,8}$/i.exec(name)?.[0] ?? ""}`;
  try {
    await files.copyFrom(source, path);
    return { staging, uri: await files.address(path), size: await files.size(path) };
  } catch (error) {
    await files.remove(staging);
    throw error;
  }
}

export const removeStaged = (folder: string) => cacheFiles.remove(folder);
