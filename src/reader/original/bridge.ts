import { z } from "zod";
import { ebookChecksumSchema, ebookLocatorSchema } from "@/model/ebook-locator";
import { validateEbookCfi } from "../books/ebook-cfi";
import { isInChapter } from "../records/ebook-chapter-cfi";
import {
  type OriginalEbookDescriptor,
  originalArtifactRequestSchema,
  originalEbookDescriptorSchema,
} from "../records/original-book";
import { longestOriginalReaderMessage, originalReaderLink } from "./bridge-limits";

// All that the app and the page that draws a book say to each other. The page shows what strangers wrote, so every
// record is strict and every field has a bound.

export const originalReaderIdentitySchema = z.strictObject({
  sessionId: z.uuid(),
  documentId: z.string().min(1).max(200),
  contentChecksum: ebookChecksumSchema,
});
export type OriginalReaderIdentity = z.infer<typeof originalReaderIdentitySchema>;

const locator = z.strictObject(ebookLocatorSchema.shape);
const chapterIndex = z.int().min(0);
const address = z.string().min(1).max(16_384);
const message = z.string().min(1).max(2_000);
const requestId = z.uuid();
const base64 = z
  .string()
  .max(350_000)
  .refine((text) => text.length % 4 === 0 && /^[A-Za-z0-9+/]*={0,2}$/.test(text));

const typed = <Type extends string, Fields extends z.ZodRawShape>(type: Type, fields: Fields) =>
  z.strictObject({ type: z.literal(type), ...fields });

const envelope = <Payload extends z.ZodType>(payload: Payload) =>
  z.strictObject({ version: z.literal(1), identity: originalReaderIdentitySchema, payload });

export const originalReaderCommandSchema = envelope(
  z.discriminatedUnion("type", [
    typed("open", { descriptor: originalEbookDescriptorSchema, resume: locator.nullable() }),
    typed("turn", { direction: z.enum(["previous", "next"]) }),
    typed("navigate", { target: z.union([chapterIndex, locator, z.strictObject({ href: address })]) }),
    typed("zoom", { scale: z.union([z.number().min(0.5).max(4), z.enum(["fit-page", "fit-width"])]) }),
    typed("artifact", { requestId, part: z.int().min(0), final: z.boolean(), base64 }),
    typed("artifact-error", { requestId, message }),
    typed("dismiss-selection", {}),
    typed("close", {}),
  ]),
);
export type OriginalReaderCommand = z.infer<typeof originalReaderCommandSchema>;
export type OriginalReaderCommandPayload = OriginalReaderCommand["payload"];

const originalReaderMessageSchema = envelope(
  z.discriminatedUnion("type", [
    typed("ready", {}),
    typed("artifact", { requestId, artifact: originalArtifactRequestSchema }),
    typed("cancel", { requestId }),
    typed("location", {
      index: chapterIndex,
      locator,
      /** Of the whole book. */
      fraction: z.number().min(0).max(1),
      /** Whether the reader came here by reading, so that the place is worth keeping. */
      saveProgress: z.boolean(),
      /** Whether a link of the book has led here. */
      byLink: z.boolean().optional(),
      excerpt: z.string().max(8_000).optional(),
      wordKeys: z.array(z.string().max(100)).max(1_000).optional(),
    }),
    typed("selection", {
      index: chapterIndex,
      locator,
      text: z.string().trim().min(1).max(20_000),
      /** The one that the text stands in. */
      sentence: z.string().max(2_000).optional(),
    }),
    typed("link", { url: z.string().max(16_384) }),
    typed("error", { message }),
  ]),
);
export type OriginalReaderMessage = z.infer<typeof originalReaderMessageSchema>;
export type OriginalReaderMessagePayload = OriginalReaderMessage["payload"];

/** The message belongs to a book that was shown before: nothing is wrong, and it can be dropped. */
export class OriginalReaderStaleSessionError extends Error {
  override readonly name = "OriginalReaderStaleSessionError";
}

type Chapters = OriginalEbookDescriptor["chapters"];

/** The chapter that holds a place of this version of the book. */
export function assertOriginalLocator(
  { contentChecksum, cfi }: OriginalReaderLocator,
  identity: Pick<OriginalReaderIdentity, "contentChecksum">,
  chapters: Pick<Chapters[number], "cfiBase" | "spineIndex">[],
  index?: number,
) {
  if (contentChecksum !== identity.contentChecksum) {
    throw new Error("EPUB location belongs to another release");
  }
  validateEbookCfi(cfi);
  const chapter = chapters.find(({ cfiBase }) => isInChapter(cfi, cfiBase));
  if (!chapter || (index !== undefined && index !== chapter.spineIndex)) {
    throw new Error("EPUB location does not match its chapter");
  }
  return chapter.spineIndex;
}
type OriginalReaderLocator = z.infer<typeof locator>;

/** Reads what the page posted, or throws. Nothing of it may be used unread. */
export function parseOriginalReaderMessage(
  raw: string,
  identity: OriginalReaderIdentity,
  chapters: Chapters,
): OriginalReaderMessage {
  if (raw.length > longestOriginalReaderMessage) throw new Error("EPUB bridge message exceeds limit");
  const message = originalReaderMessageSchema.parse(JSON.parse(raw));
  const isOfSession =
    message.identity.sessionId === identity.sessionId &&
    message.identity.documentId === identity.documentId &&
    message.identity.contentChecksum === identity.contentChecksum;
  if (!isOfSession) {
    throw new OriginalReaderStaleSessionError("EPUB bridge message belongs to another session");
  }
  const { payload } = message;
  if (payload.type === "location" || payload.type === "selection") {
    assertOriginalLocator(payload.locator, identity, chapters, payload.index);
  }
  if (payload.type === "artifact" && payload.artifact.kind === "chapter") {
    const { index } = payload.artifact;
    if (!chapters.some(({ spineIndex }) => spineIndex === index)) {
      throw new Error("Unknown EPUB artifact chapter");
    }
  }
  if (payload.type === "link") originalReaderLink(payload.url);
  return message;
}

const escapes: Record<string, string> = { "<": "\\u003c", "\u2028": "\\u2028", "\u2029": "\\u2029" };

/** The script that hands a command to the page, and says so when the page has not started. */
export function originalReaderCommandScript(command: OriginalReaderCommand) {
  const literal = JSON.stringify(JSON.stringify(command)).replace(
    /[<\u2028\u2029]/g,
    (character) => escapes[character] ?? character,
  );
  return `(function () {
  var command = JSON.parse(${literal});
  if (window.brimvexOriginalReader) window.brimvexOriginalReader.receive(command);
  else if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(JSON.stringify({
    version: 1,
    identity: command.identity,
    payload: { type: "error", message: "Local reader failed to start. Reopen the book." },
  }));
})();
true;`;
}
