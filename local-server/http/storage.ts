/*
 * Answers signed reads and uploads of stored objects, and unsigned reads of uploads whose names
 * begin with "generic-files/". A signed read asks the document and book lookups first, then the
 * recordings, the uploads and the sample material; the first that claims the name answers. An
 * upload passes the signature check before its body is streamed to the disk.
 */
import { storedBookObject } from "../reader/stored-books";
import { storedDocumentObject } from "../reader/stored-documents";
import { materialFolder } from "../records/material-manifest";
import type { Exchange } from "./exchange";
import { receiveUpload } from "./receive-upload";
import { contentTypeOf, fileSize, fileWithin, sendFile } from "./send-file";
import { isSignedNow } from "./signed-urls";
import { speechFile } from "./speech";

/** Where the object lies: among the uploads, or in the sample material. */
export async function storedFile(uploadFolder: string, name: string) {
  const uploaded = fileWithin(uploadFolder, name);
  if (uploaded && (await fileSize(uploaded)) !== undefined) return uploaded;
  // Whether this file exists is not checked here; `sendFile` answers 404 when it does not.
  return fileWithin(materialFolder, name);
}

/** Objects are read and written with signed addresses alone, never with a session. */
export async function storage({ request, response, url, server }: Exchange) {
  const refuse = (status: number) => void response.writeHead(status).end();
  const name = decodeURIComponent(url.pathname.slice("/storage/".length));
  if (request.method === "GET" || request.method === "HEAD") {
    // HEAD is checked as GET, since addresses are signed for GET or PUT alone.
    if (!isSignedNow(url, { method: "GET" }, server)) return refuse(403);
    const made = storedDocumentObject(server.world, name, url.origin);
    if (made) return void response.writeHead(200, { "content-type": "application/json" }).end(made);
    const { catalogue, ownMaterial } = server.world;
    const book = await storedBookObject([...catalogue.documents, ...ownMaterial.documents], name);
    if (book) return void response.writeHead(200, { "content-type": contentTypeOf(name) }).end(book);
    // A name under "speech/" that stays in its folder yields a path even when nothing has been
    // spoken there, so the uploads are then not searched.
    const file = speechFile(name) ?? (await storedFile(server.uploadFolder, name));
    return file ? sendFile(request, response, file) : refuse(404);
  }
  if (request.method !== "PUT") return refuse(405);
  const checksum = String(request.headers["x-amz-checksum-sha256"] ?? "");
  // The checksum is part of what was signed: a header that differs from it gives 403, while a body
  // that differs from the header gives 400 below.
  if (!isSignedNow(url, { method: "PUT", checksum }, server)) return refuse(403);
  const file = fileWithin(server.uploadFolder, name);
  if (!file || !(await receiveUpload(request, file, checksum))) return refuse(400);
  response.writeHead(200).end();
}

/** Uploaded pictures are shown to everybody, under an address that never changes. */
export async function publicFile({ request, response, url, server }: Exchange) {
  const name = decodeURIComponent(url.pathname.slice("/public/".length));
  const file = name.startsWith("generic-files/") ? fileWithin(server.uploadFolder, name) : undefined;
  if (!file) return void response.writeHead(404).end();
  await sendFile(request, response, file, { "cache-control": "public, max-age=31536000, immutable" });
}
