import { createHash } from "node:crypto";
import { createWriteStream } from "node:fs";
import { mkdir, rename, rm } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import path from "node:path";
import { Transform } from "node:stream";
import { pipeline } from "node:stream/promises";

/** Writes what arrives straight to the disk. The file takes its place only if it is what the checksum names. */
export async function receiveUpload(request: IncomingMessage, file: string, checksum: string) {
  const part = `${file}.part`;
  const hash = createHash("sha256");
  const digest = new Transform({
    transform(chunk, _encoding, done) {
      hash.update(chunk);
      done(null, chunk);
    },
  });
  await mkdir(path.dirname(file), { recursive: true });
  try {
    await pipeline(request, digest, createWriteStream(part));
    if (hash.digest("base64") !== checksum) return false;
    await rename(part, file);
    return true;
  } finally {
    await rm(part, { force: true });
  }
}
