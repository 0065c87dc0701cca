/*
 * Plays a cloud drive from a fixed tree of files, and imports from it. The tree is flattened once,
 * when the module loads, into entries that are listed, described and looked up by id. An import
 * copies the material behind an entry to where an upload would be stored, then starts an ordinary
 * import task. The object key ties the two together: it names the copy and later shows that the
 * file was already imported.
 */
import { createHash } from "node:crypto";
import { copyFile, mkdir } from "node:fs/promises";
import path from "node:path";
import { resolveLocalUploadKind } from "../../src/imports/upload-rules";
import { documentFormatFromFileName } from "../../src/model/document-file-names";
import {
  documentImportSourceObjectKey,
  localImportSourceObjectKey,
} from "../../src/server/storage/object-keys";
import { contentTypeOf } from "../http/send-file";
import { materialFolder } from "../records/material-manifest";
import { type LearnerContext, refusal } from "../trpc";
import { startImport } from "./import-tasks";
import { type ImportContext, storedUpload } from "./import-uploads";

type DriveFile = {
  fsId: string;
  path: string;
  /**
   * The size that is shown and held against the limits; the material copied on import may differ.
   */
  size: number;
  isDirectory: boolean;
  /** What the file really holds, named relative to the material folder; null for one that only has a size. */
  material: string | null;
};

const megabyte = 1024 * 1024;

const file = (name: string, size: number, material: string | null = null) => ({ name, size, material });
const tree: Record<string, ReturnType<typeof file>[]> = {
  "/": [
    file("Small talk.mp3", 1.1 * megabyte, "episodes/getting-lost.mp3"),
    file("Holiday film.mov", 812 * megabyte),
    file("Contract.pdf", 0.3 * megabyte),
  ],
  "/Books": [
    file("The Green Umbrella.epub", 0.2 * megabyte, "books/green-umbrella.epub"),
    file("Harbour nights.mobi", 2 * megabyte, "books/green-umbrella.epub"),
  ],
  "/Books/Old": [file("Letters.epub", 0.2 * megabyte, "books/green-umbrella.epub")],
  // More than one page, and more than can be imported at once.
  "/Voice notes": Array.from({ length: 120 }, (_, index) =>
    file(`Note ${String(index + 1).padStart(3, "0")}.mp3`, megabyte, "episodes/soup-next-door.mp3"),
  ),
};

/**
 * The root is left out, as it is where listing starts and not an entry in it.
 */
const folders = Object.keys(tree).filter((folder) => folder !== "/");
/**
 * Ids are given by position, folders first: "/Books" gets 7000001 and "/Small talk.mp3" gets
 * 7000004 after the three folders. A new folder or file shifts the ids of everything behind it.
 * Sizes such as 1.1 megabytes are rounded to whole bytes here.
 */
const entries: DriveFile[] = [
  ...folders.map((folder) => ({ path: folder, size: 0, isDirectory: true, material: null })),
  ...Object.entries(tree).flatMap(([folder, files]) =>
    files.map(({ name, ...rest }) => ({ ...rest, path: path.posix.join(folder, name), isDirectory: false })),
  ),
].map((entry, index) => ({ ...entry, size: Math.round(entry.size), fsId: String(7_000_001 + index) }));

/**
 * At 812 megabytes, "Holiday film.mov" is over the media limit, so it can be listed but not
 * imported.
 */
const limits = { media: 500 * megabyte, document: 100 * megabyte };

function kindOf(name: string) {
  // A name that the upload rules reject throws; here that only means that the file has no kind and
  // is not importable.
  try {
    return resolveLocalUploadKind(name);
  } catch {
    return undefined;
  }
}

const categoryOf = (name: string) => {
  if (kindOf(name) === "media") return contentTypeOf(name).startsWith("video/") ? "video" : "audio";
  // Whatever is neither media nor Markdown counts as a book.
  return documentFormatFromFileName(name)?.format === "md" ? "documents" : "books";
};

type Listing = { dir: string; search?: string; category?: string };

/** A folder, a search through everything below it, or all files of a kind. */
export function driveFiles({ dir, search = "", category }: Listing) {
  // The closing slash keeps a search in "/Books" from matching a sibling whose name merely begins
  // the same way. The root already ends in one.
  const below = dir === "/" ? dir : `${dir}/`;
  return entries.filter((entry) => {
    const { base: name, dir: folder } = path.posix.parse(entry.path);
    // An empty search is part of every name, so it lets all entries through.
    if (!name.toLowerCase().includes(search.toLowerCase())) return false;
    // A category looks through the whole drive and ignores the folder, though the search still
    // applies.
    if (category) return !entry.isDirectory && categoryOf(name) === category;
    // Without a search only direct children are shown; "/Books/Old" appears in "/Books", but its
    // letters do not.
    return search ? entry.path.startsWith(below) : folder === dir;
  });
}

/** The name tells the content: the same file in two places is one import. */
function objectKeyOf({ user }: LearnerContext, { path: name, material }: DriveFile) {
  // The hash depends on nothing that changes between calls, so driveFileReply can compute it again
  // to find an earlier import. The user id in it keeps learners' files apart.
  const upload = createHash("sha256").update(`${user.id} ${material} ${name}`).digest("hex").slice(0, 32);
  const format = documentFormatFromFileName(name);
  return format
    ? documentImportSourceObjectKey(upload, format.canonicalExtension)
    : localImportSourceObjectKey(upload, name);
}

export function driveFileReply(context: LearnerContext, entry: DriveFile) {
  const { fsId, path: place, size, isDirectory } = entry;
  const kind = isDirectory ? undefined : kindOf(place);
  // Stays undefined for folders and files without a kind. A failed task does not count as
  // imported, so the file can be tried again.
  const key = kind && objectKeyOf(context, entry);
  const { tasks } = context.world.imports;
  return {
    fsId,
    path: place,
    size,
    isDirectory,
    serverFilename: path.posix.basename(place),
    importable: kind !== undefined && size <= limits[kind],
    alreadyImported: tasks.some(
      ({ source, status }) => "objectKey" in source && source.objectKey === key && status !== "failed",
    ),
    maxImportBytes: kind && limits[kind],
    resourceKind: kind === "document" ? "document" : "media",
    thumbnailUrl: null,
  };
}

/** Fetches a file from the drive and begins its import. */
export async function importDriveFile(context: ImportContext, fsId: string) {
  const entry = entries.find((candidate) => candidate.fsId === fsId);
  // An entry without material is refused even if its name and size would pass, since there is
  // nothing to copy.
  if (!entry?.material || !driveFileReply(context, entry).importable)
    throw refusal("BAD_REQUEST", "This file cannot be imported");
  const objectKey = objectKeyOf(context, entry);
  const copy = storedUpload(context, objectKey);
  // The copy has to be complete before the task starts, because the task is given only the object
  // key. If copying fails, no import begins.
  await mkdir(path.dirname(copy), { recursive: true });
  await copyFile(path.join(materialFolder, entry.material), copy);
  const title = path.posix.basename(entry.path);
  // A document format decides the kind: Markdown becomes an article, other formats a book, and a
  // file without one is an episode.
  const format = documentFormatFromFileName(title)?.format;
  const isVideo = contentTypeOf(title).startsWith("video/");
  return startImport(context, {
    ...(format
      ? { kind: "document", type: format === "md" ? "article" : "book", format }
      : { kind: "episode", type: isVideo ? "video" : "audio" }),
    title,
    source: { objectKey },
  });
}
