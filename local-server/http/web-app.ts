import type { Exchange } from "./exchange";
import { fileSize, fileWithin, sendFile } from "./send-file";

/** For files with a hash in their names. A browser that keeps a script also keeps it compiled. */
const forGood = { "cache-control": "max-age=31536000, immutable" };

/** The exported app: its files, and its one page for every address that only the app knows. */
export async function webApp({ request, response, url, server }: Exchange) {
  const { webRoot } = server;
  const name = decodeURIComponent(url.pathname).slice(1);
  const file = webRoot && fileWithin(webRoot, name || "index.html");
  if (!webRoot || !file || request.method !== "GET") return void response.writeHead(404).end();
  if ((await fileSize(file)) !== undefined)
    return sendFile(request, response, file, name.startsWith("_expo/static/") ? forGood : {});
  // A missing script must not look like a page.
  if (/\.\w+$/.test(name) || name.startsWith("api/")) return void response.writeHead(404).end();
  await sendFile(request, response, `${webRoot}/index.html`);
}
