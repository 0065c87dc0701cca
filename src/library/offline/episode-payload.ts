import type { FileStore } from "@/platform/file-store-contract";
import { readEpisodeUrls } from "@/playback/records/episode-urls";
import { MediaReadHttpError } from "@/playback/records/media-read-urls";
import type { PlaybackData } from "@/playback/records/playback-record";
import { offlineMediaName } from "./offline-records";

/** Saves what an episode plays, beside all that the player shows of it now. */
export async function writeEpisode(
  files: FileStore,
  folder: string,
  episodeId: string,
  playback: PlaybackData,
) {
  const urls = await readEpisodeUrls(episodeId, [playback.mediaKind, "download"]);
  const url = urls.find((address) => address);
  if (!url) throw new MediaReadHttpError(404);
  const mediaName = offlineMediaName(url, playback.mediaKind);
  await files.download(url, `${folder}/${mediaName}`);
  return { kind: "episode", mediaName, playback: { ...playback, mediaUrl: null, coverUrl: null } };
}
