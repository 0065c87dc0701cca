import type { Exchange } from "./exchange";
import { sendFile } from "./send-file";
import { storedFile } from "./storage";

/** The picture of a book that is being imported. Only its owner may see it. */
export async function importCovers({ request, response, url, server, user }: Exchange) {
  const [, id] = /^\/api\/document-imports\/([^/]+)\/cover$/.exec(url.pathname) ?? [];
  const owner = await user();
  const task = server.world.imports.tasks.find((item) => item.id === id && item.ownerId === owner?.id);
  const file = task?.cover && (await storedFile(server.uploadFolder, task.cover));
  if (!file) return void response.writeHead(404).end();
  await sendFile(request, response, file, { "cache-control": "no-store" });
}
