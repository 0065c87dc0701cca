import Constants from "expo-constants";
import { Paths } from "expo-file-system";
import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from "expo-sharing";
import { cacheFolders } from "./cache-folders";

type SharedItem = {
  /** "text" and "url" bring a text, every other kind a file. */
  shareType: string;
  /** The text, or the file's address. */
  value: string;
  mimeType?: string;
};

type SharedFile = {
  /** A copy that the system made for the app. */
  contentUri: string | null;
  originalName: string | null;
  contentMimeType: string | null;
};

/** What other apps hand to this one through the system's share sheet. */
export type IncomingShares = {
  pending(): SharedItem[];
  /** Copies the shared files to where the app can read them. */
  resolve(): Promise<SharedFile[]>;
  /** Forgets the shared items, their copies included. */
  clear(): void;
  /** Where those copies lie. */
  folders: readonly string[];
  /** Names the app itself among those that offer content on the device. */
  appId: string | undefined;
};

export const incomingShares: IncomingShares = {
  pending: getSharedPayloads,
  resolve: getResolvedSharedPayloadsAsync,
  clear: clearSharedPayloads,
  folders: [
    `${Paths.cache.uri.replace(/\/$/, "")}/${cacheFolders.sharedCopies}`,
    ...Object.values(Paths.appleSharedContainers).map(
      ({ uri }) => `${uri.replace(/\/$/, "")}/Library/Caches/${cacheFolders.sharedCopies}`,
    ),
  ],
  appId: Constants.expoConfig?.android?.package,
};
