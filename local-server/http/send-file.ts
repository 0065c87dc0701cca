import { createReadStream } from "node:fs";
import { stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import path from "node:path";
import { pipeline } from "node:stream/promises";

const contentTypes: Record<string, string> = {
  aac: "audio/aac",
  css: "text/css; charset=utf-8",
  epub: "application/epub+zip",
  gif: "image/gif",
  html: "text/html; charset=utf-8",
  ico: "image/x-icon",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  js: "text/javascript; charset=utf-8",
  json: "application/json",
  m4a: "audio/mp4",
  md: "text/markdown; charset=utf-8",
  mov: "video/quicktime",
  mp3: "audio/mpeg",
  mp4: "video/mp4",
  ogg: "audio/ogg",
  pdf: "application/pdf",
  png: "image/png",
  srt: "text/plain; charset=utf-8",
  svg: "image/svg+xml",
  ttf: "font/ttf",
  txt: "text/plain; charset=utf-8",
  vtt: "text/vtt; charset=utf-8",
  wasm: "application/wasm",
  wav: "audio/wav",
  webm: "video/webm",
  webp: "image/webp",
  woff2: "font/woff2",
};

export const contentTypeOf = (file: string) =>
  contentTypes[path.extname(file).slice(1).toLowerCase()] ?? "application/octet-stream";

/** The file below the folder, or nothing for a path that leads out of it. */
export function fileWithin(folder: string, name: string) {
  const file = path.resolve(folder, name);
  return file.startsWith(folder + path.sep) ? file : undefined;
}

export const fileSize = async (file: string) => {
  const found = await stat(file).catch(() => undefined);
  return found?.isFile() ? found.size : undefined;
};

/** The part that a Range header asks for: first and last byte, or nothing when the file is too short for it. */
function partOf(range: string, size: number) {
  const [, from = "", to = ""] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? [];
  if (!from && !to) return undefined;
  const start = from ? Number(from) : Math.max(0, size - Number(to));
  const end = from && to ? Math.min(Number(to), size - 1) : size - 1;
  return start <= end ? { start, end } : undefined;
}

/** Players ask for parts: a browser that gets the whole file instead jumps back to the beginning on each seek. */
export async function sendFile(
  request: IncomingMessage,
  response: ServerResponse,
  file: string,
  headers: Record<string, string> = {},
) {
  const size = await fileSize(file);
  if (size === undefined) return void response.writeHead(404).end();
  const common = { "content-type": contentTypeOf(file), "accept-ranges": "bytes", ...headers };
  const { range } = request.headers;
  const part = range ? partOf(range, size) : { start: 0, end: size - 1 };
  if (!part && size > 0) return void response.writeHead(416, { "content-range": `bytes */${size}` }).end();
  const { start, end } = part ?? { start: 0, end: -1 };
  response.writeHead(range ? 206 : 200, {
    ...common,
    "content-length": end - start + 1,
    ...(range && { "content-range": `bytes ${start}-${end}/${size}` }),
  });
  if (request.method === "HEAD" || size === 0) return void response.end();
  // A player that seeks away closes the connection in the middle: that is no failure.
  await pipeline(createReadStream(file, { start, end }), response).catch(() => response.destroy());
}
