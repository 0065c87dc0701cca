/*
 * Downloads the media of an episode into the folder and returns the playback data to be stored
 * with it. The address is looked up first, the file is fetched under a name made from that
 * address, and its beginning is checked before the payload is returned. A failure at one of these
 * steps throws.
 */
import type { FileStore } from "@/platform/file-store-contract";
import type { PlaybackData } from "@/playback/records/playback-record";
import { readEpisodeUrls } from "@/server/storage/episode-urls";
import { MediaReadHttpError } from "@/server/storage/media-read-urls";
import { mediaReadObjectIdentity } from "@/server/storage/signed-files";
import { isWebPage } from "@/server/storage/web-page";
import { offlineMediaName } from "./offline-records";

/** Saves what an episode plays, beside all that the player shows of it now. */
export async function writeEpisode(
  files: FileStore,
  folder: string,
  episodeId: string,
  playback: PlaybackData,
) {
  const purposes = [playback.mediaKind, "download"] as const;
  const url = (await readEpisodeUrls(episodeId, purposes)).find((address) => address);
  if (!url) throw new MediaReadHttpError(404);
  const file = mediaReadObjectIdentity(url);
  // A renewed address is accepted only if it names the same object, or the download could end up
  // with another file.
  const renew = async () => {
    const urls = await readEpisodeUrls(episodeId, purposes);
    const fresh = urls.find((address) => address && mediaReadObjectIdentity(address) === file);
    if (!fresh) throw new MediaReadHttpError(404);
    return fresh;
  };
  const mediaName = offlineMediaName(url, playback.mediaKind);
  const path = `${folder}/${mediaName}`;
  await files.download(url, path, renew);
  const media = await files.open(path);
  const start = new TextDecoder().decode(await media.read(100));
  media.close();
  // An empty file, or a web page served in place of the media, must not be kept as a copy.
  if (!start || isWebPage(start)) throw new Error("The answer was no media");
  return { kind: "episode", mediaName, playback: { ...playback, mediaUrl: null, coverUrl: null } };
}
