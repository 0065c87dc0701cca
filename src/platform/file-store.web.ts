/*
 * Keeps two separate trees of files in the browser's private file system, "documents" and "cache".
 * Handles are not kept between calls: paths are checked and walked anew from the root. New content
 * goes through one routine that fills a part file and then moves it onto the final name. Each
 * store also remembers the object URLs it has handed out, and drops them when their path is
 * written, moved or removed.
 */
import { type FileStore, pathNames } from "./file-store-contract";
import { openLocalFile } from "./files";

type MovableFile = FileSystemFileHandle & {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
};
type Entries = FileSystemDirectoryHandle & { values(): AsyncIterable<FileSystemHandle> };

/**
 * A mismatch means that the name belongs to the other kind. A folder looked up as a file counts as
 * missing, which lets `exists` and `move` go on to try it as a folder.
 */
const isMissing = (error: unknown) =>
  error instanceof DOMException && (error.name === "NotFoundError" || error.name === "TypeMismatchError");

/** The browser's private file system of this site. It moves files only, and its files have no address of their own. */
function createFileStore(rootName: string): FileStore {
  // From path to object URL. A URL keeps its blob reachable until it is revoked, so entries must
  // leave through `forgetAddresses`.
  const addresses = new Map<string, string>();
  let writes = 0;

  function forgetAddresses(path: string) {
    for (const [known, address] of addresses) {
      // Takes the path itself and what lies below it: "a/b" drops "a/b" and "a/b/c.jpg" but leaves
      // "a/bc" alone.
      if (known !== path && !known.startsWith(`${path}/`)) continue;
      URL.revokeObjectURL(address);
      addresses.delete(known);
    }
  }

  async function folder(names: string[], create = false) {
    let current = await navigator.storage.getDirectory();
    // Without `create`, the first missing folder rejects with an error that `orMissing`
    // understands.
    for (const name of [rootName, ...names]) current = await current.getDirectoryHandle(name, { create });
    return current as Entries;
  }

  async function parent(path: string, create = false) {
    const names = pathNames(path);
    // "a/b/c.mp3" gives the folder a/b and the name "c.mp3". Splitting a path yields at least one
    // name, hence the cast.
    return { folder: await folder(names.slice(0, -1), create), name: names.at(-1) as string };
  }

  async function fileHandle(path: string) {
    const place = await parent(path);
    return (await place.folder.getFileHandle(place.name)) as MovableFile;
  }

  const blob = async (path: string) => (await fileHandle(path)).getFile();

  const orMissing = async <Value>(search: Promise<Value>) => {
    try {
      return await search;
    } catch (error) {
      if (isMissing(error)) return undefined;
      throw error;
    }
  };
  const foundFile = (path: string) => orMissing(fileHandle(path));
  const foundFolder = (path: string) => orMissing(folder(pathNames(path)));

  /** The new file grows under another name, so that its own name always stands for a whole file. */
  async function replace(path: string, content: string | Blob | ReadableStream<Uint8Array>) {
    const place = await parent(path, true);
    // Two may write the same file at once. Each grows its own, and the last to finish wins.
    const partName = `${place.name}.${++writes}.part`;
    const part = (await place.folder.getFileHandle(partName, { create: true })) as MovableFile;
    const stream = await part.createWritable();
    try {
      // `pipeTo` closes the stream itself at the end of the source; the other branch has to. What
      // was written reaches the file only on closing, so the move must come after.
      if (content instanceof ReadableStream) await content.pipeTo(stream);
      else {
        await stream.write(content);
        await stream.close();
      }
      await part.move(place.folder, place.name);
    } catch (error) {
      // A failing abort is swallowed so that the caller gets the first error.
      await stream.abort().catch(() => {});
      await orMissing(place.folder.removeEntry(partName));
      throw error;
    }
    // Old addresses still stand for the old content. They go only once the new file is in place,
    // so a failed write leaves them working.
    forgetAddresses(path);
  }

  async function remove(path: string) {
    forgetAddresses(path);
    // A missing parent folder means there is nothing to remove. An invalid path still throws.
    const place = await orMissing(parent(path));
    if (place) await orMissing(place.folder.removeEntry(place.name, { recursive: true }));
  }

  // Folders are made anew at the target and only files move, so the emptied source folders stay
  // until the caller removes them.
  async function moveFolder(from: Entries, to: FileSystemDirectoryHandle) {
    const entries: FileSystemHandle[] = [];
    // Collected first, because moving files out would change the folder while it is being walked.
    for await (const entry of from.values()) entries.push(entry);
    for (const entry of entries) {
      if (entry.kind === "file") await (entry as MovableFile).move(to, entry.name);
      else await moveFolder(entry as Entries, await to.getDirectoryHandle(entry.name, { create: true }));
    }
  }

  return {
    createFolder: async (path) => void (await folder(pathNames(path), true)),
    exists: async (path) => Boolean((await foundFile(path)) ?? (await foundFolder(path))),
    list: async (path) => {
      const target = await foundFolder(path);
      const entries: { name: string; isFolder: boolean }[] = [];
      if (!target) return entries;
      for await (const { name, kind } of target.values())
        entries.push({ name, isFolder: kind === "directory" });
      return entries;
    },
    size: async (path) => (await blob(path)).size,
    read: async (path) => new Uint8Array(await (await blob(path)).arrayBuffer()),
    readText: async (path) => (await blob(path)).text(),
    open: async (path) => {
      // The address is needed only while opening: `openLocalFile` has fetched the whole content by
      // the time it completes, and later reads use that.
      const address = URL.createObjectURL(await blob(path));
      try {
        return await openLocalFile(address);
      } finally {
        URL.revokeObjectURL(address);
      }
    },
    write: (path, content) =>
      replace(path, typeof content === "string" ? content : new Blob([content as Uint8Array<ArrayBuffer>])),
    download: async (url, path) => {
      const response = await fetch(url, { credentials: "omit" });
      // Checked before `replace` begins, so an error page cannot take the place of an existing
      // file.
      if (!response.ok || !response.body) throw new Error(`Download failed (HTTP ${response.status})`);
      await replace(path, response.body);
    },
    copyFrom: async (address, path) => replace(path, await (await fetch(address)).blob()),
    move: async (from, to) => {
      forgetAddresses(from);
      forgetAddresses(to);
      const source = await foundFile(from);
      const place = await parent(to, true);
      if (source) return source.move(place.folder, place.name);
      const moved = await foundFolder(from);
      // The target has to be looked up before the next line, which creates it.
      if (!moved || (await foundFolder(to))) throw new Error(`Cannot move a folder to ${to}`);
      await moveFolder(moved, await place.folder.getDirectoryHandle(place.name, { create: true }));
      await remove(from);
    },
    remove,
    address: async (path) => {
      const known = addresses.get(path);
      if (known) return known;
      const address = URL.createObjectURL(await blob(path));
      addresses.set(path, address);
      return address;
    },
  };
}

// Browsers refuse to pages without a secure connection.
export const keepsFiles = typeof navigator !== "undefined" && Boolean(navigator.storage?.getDirectory);
/**
 * Creating a store calls nothing of the browser's, so this works even where `keepsFiles` is false.
 */
export const documentFiles = createFileStore("documents");
export const cacheFiles = createFileStore("cache");
