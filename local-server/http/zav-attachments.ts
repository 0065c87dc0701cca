/*
 * Takes a picture sent as a form and gives a saved one back. An upload goes through the size
 * check, the form parser and the schema before `saveAttachment` gets it; a read finds the
 * attachment through the context and sends its file. Refusals are thrown, not written to the
 * response here.
 */
import { Readable } from "node:stream";
import { finished } from "node:stream/promises";
import { z } from "zod";
import { zavImageMaxBytes } from "../../src/assistant/records/attachments";
import { refusal } from "../trpc";
import { attachmentReply, requireAttachment, saveAttachment } from "../zav/attachments";
import { sendJson } from "./exchange";
import { sendFile } from "./send-file";
import { storedFile } from "./storage";
import type { ZavExchange } from "./zav";

/** The form around a picture is small. */
const formLength = 10_000;

const formInput = z.object({ file: z.file(), clientUploadId: z.uuid() });

export async function uploadAttachment({ request, response, context, server }: ZavExchange) {
  // The header counts the whole form, not just the picture, hence the allowance on top of the
  // limit.
  if (Number(request.headers["content-length"] ?? 0) > zavImageMaxBytes + formLength) {
    // A client that still sends does not hear an answer.
    await finished(request.resume());
    throw refusal("PAYLOAD_TOO_LARGE", "Each picture must be at most 5 MiB.");
  }
  // The boundary between the form's parts stands in this header, so the parser cannot work without
  // it.
  const headers = { "content-type": request.headers["content-type"] ?? "" };
  const body = Readable.toWeb(request) as ReadableStream<Uint8Array>;
  // A body that is no form becomes an empty list, which the schema then refuses as a bad request.
  const form = await new Response(body, { headers }).formData().catch(() => []);
  // The types are the phone's, where a form can only be written.
  const fields = form as unknown as Iterable<[string, unknown]>;
  const input = formInput.safeParse(Object.fromEntries(fields));
  if (!input.success) throw refusal("BAD_REQUEST", "Send one picture as “file” with its “clientUploadId”.");
  const { file, clientUploadId } = input.data;
  const picture = await saveAttachment({ ...context, ...server }, file, clientUploadId);
  sendJson(response, attachmentReply(picture));
}

export async function readAttachment({ request, response, context, server }: ZavExchange, id: string) {
  const attachment = requireAttachment(context, id);
  const file = await storedFile(server.uploadFolder, attachment.file);
  if (!file) throw refusal("NOT_FOUND", "There is no such picture");
  // The stored media type replaces the one guessed from the file's ending, and "nosniff" holds
  // browsers to it.
  await sendFile(request, response, file, {
    "content-type": attachment.mediaType,
    "cache-control": "no-store",
    "x-content-type-options": "nosniff",
  });
}
