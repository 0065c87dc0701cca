/*
 * Renews the addresses of covers, subtitles and media for a signed-in user. The batch is checked
 * as a whole, then each item is answered by itself: stored objects get a signed address with its
 * expiry, covers and outside media a plain one without. What cannot be found or does not suit the
 * purpose gets nulls instead of failing the batch, so answers and requests still pair up by
 * position.
 */
import { type MediaReadItem, mediaReadBatch } from "../../src/server/storage/media-read-urls";
import { coverUrl, findDocument, findEpisode, outsideMedia } from "../rules/material-replies";
import { type Exchange, parseJson, readBody, sendJson } from "./exchange";
import { signedObjectUrl, signedUntil } from "./signed-urls";

/** Fresh addresses for media whose old ones ran out, in the order of the request. */
export async function mediaReadUrls({ request, response, url, server, user }: Exchange) {
  const signedIn = await user();
  if (!signedIn) return sendJson(response, { message: "Sign in first" }, 401);
  // A body that is no JSON becomes undefined here, so it should fail the same check as a wrong
  // shape.
  const body = await readBody(request).then((bytes) => mediaReadBatch.safeParse(parseJson(bytes.toString())));
  if (!body.success) return sendJson(response, { message: "Invalid request" }, 400);

  const context = { ...server, user: signedIn, origin: url.origin };
  const signed = (name: string | null | undefined) =>
    name
      ? { url: signedObjectUrl(context, name), expiresAt: signedUntil(context) }
      : { url: null, expiresAt: null };
  const open = (address: string | null) => ({ url: address, expiresAt: null });
  function answer(item: MediaReadItem) {
    if (item.kind === "document") {
      const document = findDocument(context, item.id);
      return document && item.purpose === "cover" ? open(coverUrl(context, document)) : signed(null);
    }
    const episode = findEpisode(context, item.id);
    if (!episode) return signed(null);
    if (item.purpose === "cover") return open(coverUrl(context, episode));
    if (item.purpose === "subtitle") return signed(episode.subtitles[episode.language]);
    // A download suits any episode. Otherwise both sides must agree: "video" needs a video
    // episode, and the remaining purpose needs one that is not.
    const wanted = item.purpose === "download" || (item.purpose === "video") === (episode.type === "video");
    if (!wanted) return signed(null);
    return episode.media ? signed(episode.media) : open(outsideMedia(episode));
  }
  sendJson(response, { items: body.data.items.map(answer) });
}
