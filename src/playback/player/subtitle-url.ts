import { z } from "zod";
import { mediaReadObjectIdentity, mediaReadUrlExpiry } from "@/server/storage/signed-files";

/** A language may have a file in one of the two formats only. */
const subtitleFiles = z.object({ url: z.string().nullish(), srtUrl: z.string().nullish() });

const subtitleSources = z.object({
  subtitleUrl: z.string().nullish(),
  subtitles: z.record(z.string(), subtitleFiles).nullish(),
});

/** The fresh URL, in an episode record read anew, of the subtitle file that the previous URL named. */
export function matchingSubtitleUrl(previousUrl: string, episode: unknown) {
  const { subtitleUrl, subtitles } = subtitleSources.parse(episode);
  const identity = mediaReadObjectIdentity(previousUrl);
  const match = [
    subtitleUrl,
    ...Object.values(subtitles ?? {}).flatMap(({ url, srtUrl }) => [url, srtUrl]),
  ].find((candidate) => candidate && mediaReadObjectIdentity(candidate) === identity);
  // The server has just signed it: the phone's clock, which may be wrong, has no say.
  if (!match || mediaReadUrlExpiry(match) === null) {
    throw new Error("Subtitle is no longer available");
  }
  return match;
}
