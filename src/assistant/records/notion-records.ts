import { z } from "zod";
import { notionPageDomains } from "@/platform/build-settings";
import { authorizationRequired, connectorItemText, writeUnconfirmed } from "./connectors";

/** Any version of a UUID: the service makes its own. */
export const notionId = z.guid();
const cursor = z.string().max(200).optional();
const noteText = z.string().trim().pipe(connectorItemText);

export const searchNotionPagesInput = z.strictObject({
  query: z.string().trim().max(200).default(""),
  cursor,
});

export const readNotionPageInput = z.strictObject({
  pageId: notionId,
  blockId: notionId.optional(),
  cursor,
});

export const saveNotionNoteInput = z.strictObject({
  parentPageId: notionId.optional(),
  title: z.string().trim().min(1).max(200),
  content: noteText,
});

export const appendNotionNoteInput = z.strictObject({ pageId: notionId, content: noteText });

export const notionErrorCode = z.enum([
  "permission",
  "notFound",
  "rateLimited",
  "network",
  "invalidContent",
  "destinationRequired",
  "workspaceChanged",
]);

export const notionFailure = z.object({
  status: z.literal("failed"),
  errorCode: notionErrorCode.optional(),
  message: z.string().optional(),
});

function isNotionPage(address: string) {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  return (
    protocol === "https:" &&
    notionPageDomains.some((domain) => hostname === domain || hostname.endsWith(`.${domain}`))
  );
}

export const notionPage = z.object({
  id: notionId,
  title: z.string(),
  url: z.string().refine(isNotionPage, "Expected a Notion page"),
});

export const searchNotionPagesOutput = z.discriminatedUnion("status", [
  authorizationRequired,
  notionFailure,
  z.object({
    status: z.literal("success"),
    pages: z.array(notionPage),
    nextCursor: z.string().nullable(),
  }),
]);
export type SearchNotionPagesOutput = z.infer<typeof searchNotionPagesOutput>;

export const readNotionPageOutput = z.discriminatedUnion("status", [
  authorizationRequired,
  notionFailure,
  z.object({
    status: z.literal("success"),
    page: notionPage,
    /** The block whose children these are. */
    blockId: notionId,
    blocks: z.array(z.object({ id: notionId, type: z.string(), text: z.string(), hasChildren: z.boolean() })),
    nextCursor: z.string().nullable(),
  }),
]);
export type ReadNotionPageOutput = z.infer<typeof readNotionPageOutput>;

/** Of a new note and of one that was added to a page. */
export const saveNotionNoteOutput = z.discriminatedUnion("status", [
  authorizationRequired,
  z.object({
    status: z.literal("success"),
    page: notionPage,
    operation: z.enum(["create", "append"]).optional(),
  }),
  writeUnconfirmed,
  notionFailure,
]);
export type SaveNotionNoteOutput = z.infer<typeof saveNotionNoteOutput>;

const id = z.string().min(1).max(200);

/** What a button on a Notion card asks for, sent along with its question. */
export const notionReadAction = z.strictObject({
  /** The reply that holds the card, and the call that the card shows. */
  messageId: id,
  toolCallId: id,
  action: z.enum(["read", "more", "refresh", "children"]),
  /** The page to read, or the block whose children to read. */
  targetId: notionId.optional(),
});
export type NotionReadAction = z.infer<typeof notionReadAction>;
