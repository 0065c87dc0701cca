import { randomUUID } from "expo-crypto";
import { cacheFiles } from "@/platform/file-store";

const root = "incoming-imports";

export const newStagingFolder = () => `${root}/${randomUUID()}`;

export const removeStagedShare = (folder: string) => cacheFiles.remove(folder);

/** For copies whose owner ended with the app. */
export const removeStagedShares = () => cacheFiles.remove(root);
