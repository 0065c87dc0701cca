/*
 * Describes in Zod what the OneNote tools accept and the one output that they share. Searching,
 * listing and saving may leave the account out, while reading and appending, which name a page by
 * its id, must say which account it is in. The inputs are strict, so an unknown key is refused.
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

/**
 * Unlike the ids of Google items, these may contain "!".
 */
export const oneNoteId = z.string().regex(/^[A-Za-z0-9!_-]{1,255}$/);
const accountId = connectorAccountId.optional();
/**
 * An empty string passes here, unlike the Google cursor.
 */
const cursor = z.string().max(4096).optional();

export const searchOneNotePagesInput = z.strictObject({
  query: z.string().trim().max(500),
  cursor,
  accountId,
});

/** Lists the notebooks, or the sections of one. */
export const listOneNoteLocationsInput = z.strictObject({
  accountId,
  notebookId: oneNoteId.optional(),
  cursor,
});

export const readOneNotePageInput = z.strictObject({
  accountId: connectorAccountId,
  pageId: oneNoteId,
  continuation: connectorContinuation.optional(),
});

/**
 * Without a `sectionId` the input is still valid. The title is trimmed first, so blanks alone are
 * refused.
 */
export const saveOneNoteNoteInput = z.strictObject({
  title: z.string().trim().min(1).max(200),
  text: connectorItemText,
  accountId,
  sectionId: oneNoteId.optional(),
});

export const appendOneNoteNoteInput = z.strictObject({
  accountId: connectorAccountId,
  pageId: oneNoteId,
  text: connectorItemText,
});

/**
 * `as const` keeps the literal names, so a union type can be derived from them.
 */
export const oneNoteWriteToolNames = ["saveOneNoteNote", "appendOneNoteNote"] as const;

/** Of all OneNote tools. */
export const oneNoteOutput = z.discriminatedUnion("status", [
  authorizationRequired,
  z.object({ status: z.literal("failed"), message: z.string() }),
  writeUnconfirmed,
  z.object({
    status: z.literal("success"),
    ...connectorReading,
    items: z.array(z.object({ id: oneNoteId, title: z.string(), url: z.url().optional() })),
  }),
]);
