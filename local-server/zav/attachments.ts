/*
 * Keeps the pictures that learners attach to questions: a record in the world's list and the bytes
 * in a file below the upload folder. An upload is checked, recorded and written, and then the same
 * call clears out forgotten pictures. Deleting and clearing share one test, whether a message
 * still holds the picture, and one way of removing record and file together.
 */
import { randomUUID } from "node:crypto";
import { mkdir, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import { type ZavAttachment, zavImageMaxBytes } from "../../src/assistant/records/attachments";
import { cutText } from "../../src/model/cut-text";
import type { Attachment, Conversation } from "../records/conversations";
import { type LearnerContext, refusal } from "../trpc";

type Context = LearnerContext & { uploadFolder: string };

/** How long a picture waits for its question. */
const waitsFor = 86_400_000;

/** What a picture really is, by its first bytes: names and types of phones are often wrong. */
const signatures: [ZavAttachment["mediaType"], RegExp][] = [
  ["image/jpeg", /^ffd8ff/],
  ["image/png", /^89504e470d0a1a0a/],
  ["image/gif", /^47494638/],
  ["image/webp", /^52494646.{8}57454250/],
];

/**
 * The record holds a path relative to the upload folder, so this is where the two are joined.
 */
const uploaded = ({ uploadFolder }: Context, { file }: Attachment) => path.join(uploadFolder, file);

/**
 * Leaves out the owner, the upload id and the place of the file, which stay on the server.
 */
export const attachmentReply = ({ id, filename, mediaType, size }: Attachment): ZavAttachment => ({
  id,
  filename,
  mediaType,
  size,
});

/**
 * Another learner's picture is refused with the same words as a missing one, so the reply does not
 * tell that it exists.
 */
export function requireAttachment({ world, user }: Pick<Context, "world" | "user">, id: string) {
  const found = world.conversations.attachments.find(
    (attachment) => attachment.id === id && attachment.ownerId === user.id,
  );
  if (!found) throw refusal("NOT_FOUND", "There is no such picture");
  return found;
}

const isHeldBy = ({ messages }: Conversation, { id }: Attachment) =>
  messages.some(({ parts }) =>
    parts.some(({ type, data }) => type === "data-zav-attachment" && (data as ZavAttachment).id === id),
  );

async function drop(context: Context, dropped: Attachment[]) {
  const { conversations } = context.world;
  // Compares by identity, so the dropped records must be the very objects from this list. The
  // records go before the files, and force lets a file that is already gone pass without an error.
  conversations.attachments = conversations.attachments.filter((each) => !dropped.includes(each));
  await Promise.all(dropped.map((each) => rm(uploaded(context, each), { force: true })));
}

/** Removes the pictures that no message holds and that no question will fetch any more. */
async function dropForgotten(context: Context) {
  // Looks through the pictures and sessions of all learners, not just of the one who uploads.
  // After 25 hours a picture that no message holds goes; after 23 it stays.
  const { sessions, attachments } = context.world.conversations;
  await drop(
    context,
    attachments.filter(
      (each) =>
        context.now() - each.createdAt > waitsFor && !sessions.some((session) => isHeldBy(session, each)),
    ),
  );
}

/** A picture that a question holds stays: the app may not know yet that the question has arrived. */
export async function deleteAttachment(context: Context, id: string) {
  const attachment = requireAttachment(context, id);
  if (context.world.conversations.sessions.some((session) => isHeldBy(session, attachment))) return;
  await drop(context, [attachment]);
}

export async function saveAttachment(context: Context, file: File, clientUploadId: string) {
  const { world, user, now } = context;
  // The size is checked before the bytes are read into memory.
  if (file.size === 0) throw refusal("BAD_REQUEST", "The picture is empty.");
  if (file.size > zavImageMaxBytes) throw refusal("PAYLOAD_TOO_LARGE", "Each picture must be at most 5 MiB.");
  const bytes = Buffer.from(await file.arrayBuffer());
  // Sixteen bytes give 32 hex digits; the longest signature needs 24.
  const beginning = bytes.toString("hex", 0, 16);
  const [mediaType] = signatures.find(([, signature]) => signature.test(beginning)) ?? [];
  if (!mediaType) throw refusal("UNSUPPORTED_MEDIA_TYPE", "Choose JPEG, PNG, WebP or GIF.");
  // A repeated upload gets the record of the first one. From here to the push nothing is awaited,
  // so two simultaneous uploads with one id cannot both add a record.
  const known = world.conversations.attachments.find(
    (each) => each.ownerId === user.id && each.clientUploadId === clientUploadId,
  );
  if (known) return known;
  const id = `att_${randomUUID()}`;
  const attachment: Attachment = {
    id,
    file: `zav-attachments/${id}`,
    ownerId: user.id,
    clientUploadId,
    mediaType,
    size: file.size,
    createdAt: now(),
    filename: cutText(file.name, 255) || "image",
  };
  world.conversations.attachments.push(attachment);
  await mkdir(path.dirname(uploaded(context, attachment)), { recursive: true });
  await writeFile(uploaded(context, attachment), bytes);
  await dropForgotten(context);
  return attachment;
}
