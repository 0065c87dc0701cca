/*
 * Answers with the picture of an episode, document or collection, looked up by the id in the path.
 * A stored file goes first; without one, the id seeds a drawing, and the item's type chooses its
 * motif. An unknown id is not an error but gets a drawing without lettering.
 */
import { drawCover } from "./cover-drawing";
import type { Exchange } from "./exchange";
import { sendFile } from "./send-file";
import { storedFile } from "./storage";

/** The picture of any material or collection: its own where it has one, else a drawn one. */
export async function covers({ request, response, url, server }: Exchange) {
  const id = decodeURIComponent(url.pathname.slice("/covers/".length));
  const { catalogue, ownMaterial, collections } = server.world;
  const episode = [...catalogue.episodes, ...ownMaterial.episodes].find((item) => item.id === id);
  const document = [...catalogue.documents, ...ownMaterial.documents].find((item) => item.id === id);
  const collection = collections.find((item) => item.id === id);
  const cover = (episode ?? document ?? collection)?.cover;
  // A cover that is recorded but yields no file falls through to the drawing as well.
  const file = cover && (await storedFile(server.uploadFolder, cover));
  if (file) return sendFile(request, response, file, { "cache-control": "public, max-age=3600" });
  const title = episode?.name ?? document?.title ?? collection?.title ?? "";
  const author = episode?.author ?? document?.author ?? "";
  const motif = episode?.type ?? document?.type ?? "collection";
  sendDrawing({ response }, drawCover(id, motif, { title, author }));
}

/** The pictures that the web app offers for collections; any name gets one. */
export const collectionCovers = ({ response, url }: Exchange) =>
  sendDrawing({ response }, drawCover(url.pathname, "collection"));

/**
 * Being a constant, it is set only after the functions above are defined, which is enough because
 * they use it when a request comes.
 */
const sendDrawing = ({ response }: Pick<Exchange, "response">, drawing: string) =>
  void response
    .writeHead(200, { "content-type": "image/svg+xml", "cache-control": "public, max-age=3600" })
    .end(drawing);
