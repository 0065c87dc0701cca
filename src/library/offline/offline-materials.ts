import type { PlaybackData } from "@/playback/records/playback-record";

/** The copy of a material on this device. Nothing can be downloaded yet, so there never is one. */
export const openOfflineMaterial = async (
  _ownerId: string | undefined,
  _kind: "episode" | "document",
  _id: string | undefined,
): Promise<PlaybackData | null> => null;
