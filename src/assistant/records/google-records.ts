/*
 * Describes in Zod what the Gmail and Google Drive tools accept and return. The inputs are strict
 * objects, so an unknown key is refused rather than dropped. A successful result lists items whose
 * ids match the pattern that the read inputs demand, so an id can go from a search into a read. A
 * result may also carry a revision, which an update of a Drive file must hand back.
 */
import { z } from "zod";
import {
  authorizationRequired,
  connectorAccountId,
  connectorContinuation,
  connectorItemText,
  connectorReading,
  writeUnconfirmed,
} from "./connectors";

export const googleWorkspaceProvider = z.enum(["gmail", "google_drive"]);

/** Of a mail, a file or a folder. */
const itemId = z.string().regex(/^[A-Za-z0-9_-]{1,255}$/);
/**
 * An empty string is refused, so the first page is asked for by leaving the cursor out.
 */
const cursor = z.string().min(1).max(4096).optional();
/**
 * Trimmed before it is measured, and free to be empty: "   " passes as "".
 */
const query = z.string().trim().max(500);

export const searchGmailInput = z.strictObject({ query, cursor });
export const readGmailInput = z.strictObject({ accountId: connectorAccountId, messageId: itemId });

/**
 * `modifiedAfter` needs "Z" or an offset such as "+08:00"; a bare local time is refused.
 */
export const searchGoogleDriveInput = z.strictObject({
  query,
  cursor,
  folderId: itemId.optional(),
  fileType: z.enum(["folder", "google_doc", "text", "markdown", "csv", "pdf"]).optional(),
  modifiedAfter: z.iso.datetime({ offset: true }).optional(),
});

export const readGoogleDriveInput = z.strictObject({
  accountId: connectorAccountId,
  fileId: itemId,
  continuation: connectorContinuation.optional(),
});

/** A draft, or a mail that is sent. No header can be slipped in behind a line break. */
export const googleMailWriteInput = z.strictObject({
  accountId: connectorAccountId,
  to: z.array(z.email().max(254)).min(1).max(20),
  subject: z
    .string()
    .min(1)
    .max(500)
    .regex(/^[^\r\n]*$/),
  body: connectorItemText,
});

/**
 * A name of blanks alone is refused, since trimming comes before the minimum, but the text may be
 * empty.
 */
export const createGoogleDriveInput = z.strictObject({
  accountId: connectorAccountId,
  name: z.string().trim().min(1).max(200),
  text: z.string().max(20_000),
  format: z.enum(["text", "markdown", "google_doc"]),
  parentFolderId: itemId.optional(),
});

/**
 * The revision is required here though optional in a result, so a result without one cannot lead
 * to an update.
 */
export const updateGoogleDriveInput = z.strictObject({
  accountId: connectorAccountId,
  fileId: itemId,
  revision: z.string().min(1).max(1000),
  text: connectorItemText,
  mode: z.enum(["append", "replace"]),
});

export const googleWriteToolNames = [
  "createGmailDraft",
  "sendGmail",
  "createGoogleDriveFile",
  "updateGoogleDriveFile",
] as const;

const forms = [
  authorizationRequired,
  z.object({ status: z.literal("failed"), message: z.string() }),
  z.object({
    status: z.literal("success"),
    ...connectorReading,
    items: z.array(
      z.object({ id: itemId, title: z.string(), detail: z.string().optional(), url: z.url().optional() }),
    ),
    /** Which state of a file an update builds on. */
    revision: z.string().optional(),
  }),
] as const;

/**
 * Has no form for an unconfirmed write, so `{ status: "unknown" }` is refused here and accepted
 * only by the write output below.
 */
export const googleWorkspaceOutput = z.discriminatedUnion("status", forms);

export const googleWorkspaceWriteOutput = z.discriminatedUnion("status", [writeUnconfirmed, ...forms]);
export type GoogleWorkspaceWriteOutput = z.infer<typeof googleWorkspaceWriteOutput>;
