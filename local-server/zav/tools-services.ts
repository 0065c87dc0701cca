/*
 * Answers the assistant's tools for Baidu Netdisk, Notion, OneNote, Gmail and Google Drive from
 * small lists in memory. Each tool pairs an input schema with a run function, and the caller
 * parses with the schema before it calls run. The OneNote, Gmail and Google Drive tools share
 * three helpers: one searches titles, one reads a text in pieces, and one words the reply to a
 * write. Notion and Baidu Netdisk have their own paths, because their replies have other shapes.
 * Nothing here checks whether an account is connected; that is left to the caller.
 */
import { createHash } from "node:crypto";
import path from "node:path";
import type { z } from "zod";
import {
  createGoogleDriveInput,
  type GoogleWorkspaceWriteOutput,
  googleMailWriteInput,
  readGmailInput,
  readGoogleDriveInput,
  searchGmailInput,
  searchGoogleDriveInput,
  updateGoogleDriveInput,
} from "../../src/assistant/records/google-records";
import {
  appendNotionNoteInput,
  type ReadNotionPageOutput,
  readNotionPageInput,
  type SaveNotionNoteOutput,
  type SearchNotionPagesOutput,
  saveNotionNoteInput,
  searchNotionPagesInput,
} from "../../src/assistant/records/notion-records";
import {
  appendOneNoteNoteInput,
  listOneNoteLocationsInput,
  readOneNotePageInput,
  saveOneNoteNoteInput,
  searchOneNotePagesInput,
} from "../../src/assistant/records/onenote-records";
import {
  type ZavSearchBaiduNetdiskFilesOutput,
  zavListBaiduNetdiskFilesInput,
  zavSearchBaiduNetdiskFilesInput,
} from "../../src/assistant/records/tool-baidu";
import type { Service } from "../records/connections";
import { driveFileReply, driveFiles } from "../rules/drive-files";
import { connectionsOf, cursorPage, notionPages, oneNoteBooks } from "../rules/outside-services";
import { paged } from "../rules/paging";
import type { LearnerContext } from "../trpc";

/** A tool takes its input from a model, or from the learner's own words when a card has put them there. */
const tool = <Input extends z.ZodType, Output>(
  input: Input,
  run: (context: LearnerContext, input: z.output<Input>) => Output,
) => ({ input, run });

/**
 * The text is the body: searches leave it out of their results, and reads return it beside the
 * item, not in it.
 */
type Item = { id: string; title: string; detail?: string; text: string };

// What the learner keeps at these services.
const longText = Array.from(
  { length: 40 },
  (_, index) =>
    `${index + 1}. The harbour master wrote down each ship, its cargo and the weather of the day.`,
).join("\n");
/**
 * Searches look at titles alone: “ferry” finds mail_2, but “pier”, which is only in its text,
 * finds nothing.
 */
const mails: Item[] = [
  {
    id: "mail_1",
    title: "Your English course",
    detail: "Anna, Monday",
    text: "See you at nine. Bring a short text!",
  },
  {
    id: "mail_2",
    title: "Ferry tickets",
    detail: "Harbour Office, Sunday",
    text: "The ferry leaves at 8:40 from pier 2.",
  },
  { id: "mail_3", title: "Re: Recipe", detail: "Tom, Friday", text: "Two onions, one carrot, and patience." },
];
/**
 * The log has 3310 characters, so it takes three reads: from 0, from 1500 and from 3000. The other
 * two fit into one.
 */
const files: Item[] = [
  { id: "file_1", title: "Harbour log", detail: "Google document", text: longText },
  { id: "file_2", title: "Vocabulary.csv", detail: "CSV", text: "harbour,港口\nferry,渡轮" },
  { id: "file_3", title: "Letters", detail: "Folder", text: "" },
];
const pages: Item[] = [
  { id: "page-1", title: "Phrases from episodes", text: "keep an eye on\nsooner or later" },
  { id: "page-2", title: "Harbour log", text: longText },
  { id: "page-3", title: "Questions for Anna", text: "When do I say “port”?" },
];

/**
 * Without a connection this still gives an ID, such as gmail_account, so a tool can also run for a
 * learner who has linked nothing.
 */
const accountOf = (context: LearnerContext, service: Service) =>
  connectionsOf(context).linked[service]?.accountId ?? `${service}_account`;

/**
 * A string pattern replaces the first underscore only, which is enough for a name like
 * google_drive: its host begins with google-drive.
 */
const addressOf = (service: Service, id: string) => `https://${service.replace("_", "-")}.example.com/${id}`;

/**
 * Matches titles without regard to case. An empty query is part of every title, so it lists
 * everything, and the OneNote locations rely on that.
 */
function search(context: LearnerContext, service: Service, all: Item[], query: string, cursor?: string) {
  const found = all.filter(({ title }) => title.toLowerCase().includes(query.toLowerCase()));
  // The page is cut from the matches, not from the whole list, so a cursor makes sense only
  // together with the query that gave it.
  const { items, nextCursor } = cursorPage(found, cursor, 2);
  return {
    status: "success" as const,
    accountId: accountOf(context, service),
    nextCursor,
    items: items.map(({ text: _, ...item }) => ({ ...item, url: addressOf(service, item.id) })),
  };
}

/**
 * Counted in UTF-16 units, as slice does, not in bytes.
 */
const pieceLength = 1500;

/**
 * Gives one piece of a text and says where the next begins. For the harbour log, offset 0 gives
 * nextRead 1500 and then 3000; from there the end would be 4500, past the 3310 characters, so
 * truncated and nextRead are left out. An unknown ID gives a failed result and does not throw.
 */
function read(service: Service, all: Item[], accountId: string, id: string, offset = 0) {
  const found = all.find((item) => item.id === id);
  if (!found) return { status: "failed" as const, message: "There is nothing with this ID." };
  const { text, ...item } = found;
  const end = offset + pieceLength;
  // Hashed from the whole text, not from the piece, so it is the same for each piece as long as
  // the text is unchanged.
  const version = createHash("sha256").update(text).digest("hex");
  return {
    status: "success" as const,
    accountId,
    items: [{ ...item, url: addressOf(service, id) }],
    text: text.slice(offset, end),
    revision: "1",
    ...(end < text.length && { truncated: true, nextRead: { offset: end, version } }),
  };
}

/** Nothing is kept: the services are elsewhere. */
const written = (service: Service, accountId: string, title: string): GoogleWorkspaceWriteOutput => ({
  status: "success",
  accountId,
  items: [{ id: "new_1", title, url: addressOf(service, "new_1") }],
});

/**
 * Serves both searching and listing. A listing has no query, and the empty one stands for it.
 * Folders are taken from all that was found, before the filter and the paging, so each page
 * repeats the full set of them.
 */
function driveListing(context: LearnerContext, input: { dir: string; page: number; query?: string }) {
  const { dir, page, query = "" } = input;
  const found = driveFiles({ dir, search: query }).map((file) => driveFileReply(context, file));
  const isShown = (file: (typeof found)[number]) => file.importable || file.path.endsWith(".pdf");
  // Files are filtered before they are paged, so the total counts only those that can be shown.
  // With 45 of them and a limit of 20, page 2 has more to come (40 < 45) and page 3 has not (60).
  const { list, total, limit } = paged(found.filter(isShown), { page, limit: 20 });
  return {
    status: "success",
    accountId: accountOf(context, "baidu_netdisk"),
    query,
    dir,
    page,
    hasMore: page * limit < total,
    files: list.map(({ fsId, serverFilename, path: place, size, resourceKind, alreadyImported }) => ({
      fsId,
      serverFilename,
      path: place,
      size,
      alreadyImported,
      thumbnailUrl: null,
      resourceKind: resourceKind === "media" ? "episode" : "document",
      fileType: path.extname(place).slice(1),
    })),
    directories: found
      .filter(({ isDirectory }) => isDirectory)
      .map((folder) => ({ path: folder.path, name: folder.serverFilename })),
  } satisfies ZavSearchBaiduNetdiskFilesOutput;
}

/**
 * Two padded digits complete the twelve that the last group of a UUID needs, so an index must stay
 * below 100.
 */
const blockId = (index: number) => `0b9f1f52-9d0b-4a55-8f0c-0000000001${String(index).padStart(2, "0")}`;
/**
 * A missing or unknown ID gives the first page, so the result is undefined only when there are no
 * pages at all.
 */
const notionPage = (id: string | undefined) => notionPages.find((page) => page.id === id) ?? notionPages[0];

const savedNote = (
  pageId: string | undefined,
  operation: "create" | "append",
  title?: string,
): SaveNotionNoteOutput => {
  // The reply is built on the page found for the ID, with the new title laid over a copy. An
  // append passes no title and keeps the page's own. The list of pages is not changed.
  const page = notionPage(pageId);
  if (!page) return { status: "failed", errorCode: "notFound" };
  return { status: "success", operation, page: { ...page, title: title ?? page.title } };
};

/** Tools that work in the services that a learner has connected. */
export const serviceTools = {
  searchBaiduNetdiskFiles: tool(zavSearchBaiduNetdiskFilesInput, (context, input) => {
    // A search answers without folders, while a listing keeps them.
    const { directories: _, ...found } = driveListing(context, input);
    return found;
  }),
  listBaiduNetdiskFiles: tool(zavListBaiduNetdiskFilesInput, driveListing),

  searchNotionPages: tool(searchNotionPagesInput, (_, { query, cursor }): SearchNotionPagesOutput => {
    const found = notionPages.filter(({ title }) => title.toLowerCase().includes(query.toLowerCase()));
    // The default turns an undefined cursor into null, so the reply carries nextCursor even on the
    // last page.
    const { items, nextCursor = null } = cursorPage(found, cursor, 3);
    return { status: "success", pages: items, nextCursor };
  }),
  readNotionPage: tool(
    readNotionPageInput,
    (_, { pageId, blockId: parent, cursor }): ReadNotionPageOutput => {
      // Reading takes the exact ID, without the fallback to the first page that saving has.
      const page = notionPages.find(({ id }) => id === pageId);
      if (!page) return { status: "failed", errorCode: "notFound" };
      // Any block ID gets the same two lines below it; without one, the page shows the first eight
      // lines of the long text.
      const lines = parent ? ["A line below it", "And another"] : longText.split("\n").slice(0, 8);
      // Blocks below another count from 50, so their IDs never meet those of the page, 0 to 7.
      // Only a third line becomes a toggle with children, and the lines below a block are just
      // two, so the nesting ends after one level.
      const blocks = lines.map((text, index) => ({
        id: blockId(index + (parent ? 50 : 0)),
        type: index === 2 ? "toggle" : "paragraph",
        text,
        hasChildren: index === 2,
      }));
      const { items, nextCursor = null } = cursorPage(blocks, cursor, 5);
      return { status: "success", page, blockId: parent ?? pageId, blocks: items, nextCursor };
    },
  ),
  saveNotionNote: tool(saveNotionNoteInput, (_, { parentPageId, title }) =>
    savedNote(parentPageId, "create", title),
  ),
  appendNotionNote: tool(appendNotionNoteInput, (_, { pageId }) => savedNote(pageId, "append")),

  searchOneNotePages: tool(searchOneNotePagesInput, (context, { query, cursor }) =>
    search(context, "onenote", pages, query, cursor),
  ),
  listOneNoteLocations: tool(listOneNoteLocationsInput, (context, { notebookId, cursor }) => {
    const book = oneNoteBooks.find(({ id }) => id === notebookId);
    // With a known notebook these are its sections, otherwise the notebooks themselves. The empty
    // text only completes the Item, and search drops it again.
    const places = (book?.sections ?? oneNoteBooks).map(({ id, displayName }) => ({
      id,
      title: displayName,
      text: "",
    }));
    return search(context, "onenote", places, "", cursor);
  }),
  readOneNotePage: tool(readOneNotePageInput, (_, { accountId, pageId, continuation }) => {
    // Takes the revision out of the reply. A failed read has none, so the default gives both
    // outcomes the property that is taken apart here; a revision from the read replaces it.
    const { revision: _revision, ...found } = {
      revision: "",
      ...read("onenote", pages, accountId, pageId, continuation?.offset),
    };
    return found;
  }),
  saveOneNoteNote: tool(saveOneNoteNoteInput, (context, { title }) =>
    written("onenote", accountOf(context, "onenote"), title),
  ),
  appendOneNoteNote: tool(appendOneNoteNoteInput, (_, { accountId }) =>
    written("onenote", accountId, "Note"),
  ),

  searchGmail: tool(searchGmailInput, (context, { query, cursor }) =>
    search(context, "gmail", mails, query, cursor),
  ),
  readGmail: tool(readGmailInput, (_, { accountId, messageId }) =>
    read("gmail", mails, accountId, messageId),
  ),
  createGmailDraft: tool(googleMailWriteInput, (_, { accountId, subject }) =>
    written("gmail", accountId, subject),
  ),
  sendGmail: tool(googleMailWriteInput, (_, { accountId, subject }) => written("gmail", accountId, subject)),

  searchGoogleDrive: tool(searchGoogleDriveInput, (context, { query, cursor }) =>
    search(context, "google_drive", files, query, cursor),
  ),
  readGoogleDrive: tool(readGoogleDriveInput, (_, { accountId, fileId, continuation }) =>
    read("google_drive", files, accountId, fileId, continuation?.offset),
  ),
  createGoogleDriveFile: tool(createGoogleDriveInput, (_, { accountId, name }) =>
    written("google_drive", accountId, name),
  ),
  updateGoogleDriveFile: tool(updateGoogleDriveInput, (_, { accountId, fileId }) =>
    written("google_drive", accountId, files.find(({ id }) => id === fileId)?.title ?? fileId),
  ),
};
