/** The content kind shown for an episode; its type decides before its media do. */
export function playbackContentKind(episodeType: string | undefined, hasVideo: boolean) {
  if (episodeType === "video") return "video";
  if (episodeType === "audio" || episodeType === "book") return "podcast";
  return hasVideo ? "video" : "podcast";
}

/** What the player plays. */
export const playbackMediaKind = (hasVideo: boolean) => (hasVideo ? "video" : "audio");
