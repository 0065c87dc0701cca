import type { PlaybackData } from "@/playback/records/playback-record";
import type { OfflineDocumentText } from "@/reader/records/document-reader-data";

/** The copy of a material on this device. Nothing can be downloaded yet, so there never is one. */
export const openOfflineMaterial = async (
  _ownerId: string | undefined,
  _kind: "episode" | "document",
  _id: string | undefined,
): Promise<PlaybackData | null> => null;

/** The copy of a text document, under the same condition. */
export const openOfflineDocument = async (
  _ownerId: string | undefined,
  _id: string | undefined,
): Promise<OfflineDocumentText | null> => null;
