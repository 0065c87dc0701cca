import type { VideoTrack } from "@/platform/media-player-contract";

/** Some sound files carry a still picture as a track of their own. */
export const hasRenderableVideoTrack = (track: VideoTrack | null | undefined) =>
  track != null &&
  track.width > 0 &&
  track.height > 0 &&
  ((track.frameRate ?? 0) > 0 || track.mimeType?.startsWith("video/") === true);
