/*
 * Builds paths of randomly named folders under one cache root, creating nothing itself, so that
 * one folder can be removed alone or all of them with the root.
 */
import { randomUUID } from "expo-crypto";
import { cacheFolders } from "@/platform/cache-folders";
import { cacheFiles } from "@/platform/file-store";

const root = cacheFolders.sharedFiles;

export const newStagingFolder = () => `${root}/${randomUUID()}`;

export const removeStagedShare = (folder: string) => cacheFiles.remove(folder);

/** For copies whose owner ended with the app. */
export const removeStagedShares = () => cacheFiles.remove(root);
