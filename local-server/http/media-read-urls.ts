import { z } from "zod";
import { coverUrl, findDocument, findEpisode } from "../rules/material-replies";
import { type Exchange, readBody, sendJson } from "./exchange";
import { signedObjectUrl, signedUntil } from "./signed-urls";

const id = z.string().min(1).max(128);
const batch = z.strictObject({
  items: z
    .array(
      z.discriminatedUnion("kind", [
        z.strictObject({
          kind: z.literal("episode"),
          id,
          purpose: z.enum(["audio", "video", "download", "cover", "subtitle"]),
        }),
        z.strictObject({ kind: z.literal("document"), id, purpose: z.enum(["cover", "pdf"]) }),
      ]),
    )
    .min(1)
    .max(50),
});
type Item = z.infer<typeof batch>["items"][number];

/** Fresh addresses for media whose old ones ran out, in the order of the request. */
export async function mediaReadUrls({ request, response, url, server, user }: Exchange) {
  const signedIn = await user();
  if (!signedIn) return sendJson(response, { message: "Sign in first" }, 401);
  const body = await readBody(request).then((bytes) => batch.safeParse(parseJson(bytes.toString())));
  if (!body.success) return sendJson(response, { message: "Invalid request" }, 400);

  const context = { ...server, user: signedIn, origin: url.origin };
  const signed = (name: string | null | undefined) =>
    name
      ? { url: signedObjectUrl(context, name), expiresAt: signedUntil(context) }
      : { url: null, expiresAt: null };
  const open = (address: string) => ({ url: address, expiresAt: null });
  function answer(item: Item) {
    if (item.kind === "document") {
      const document = findDocument(context, item.id);
      return document && item.purpose === "cover" ? open(coverUrl(context, document)) : signed(null);
    }
    const episode = findEpisode(context, item.id);
    if (!episode) return signed(null);
    if (item.purpose === "cover") return open(coverUrl(context, episode));
    if (item.purpose === "subtitle") return signed(episode.subtitles[episode.language]);
    const wanted = item.purpose === "download" || (item.purpose === "video") === (episode.type === "video");
    return signed(wanted ? episode.media : null);
  }
  sendJson(response, { items: body.data.items.map(answer) });
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
