import { Directory, File, Paths } from "expo-file-system";
import { downloadInBackground } from "./background-download";
import { excludeFromBackup } from "./backup-exclusion";
import { type FileStore, pathNames } from "./file-store-contract";
import { openLocalFile } from "./files";

/**
 * Copies what another app has lent. Some Android apps give no file but a stream, whose length nobody knows: the system's
 * copy takes it for empty. The older module reads such a stream to its end.
 */
async function copyLentFile(address: string, part: File) {
  await new File(address).copy(part);
  if (part.size > 0 || !address.startsWith("content:")) return;
  const { copyAsync } = await import("expo-file-system/legacy");
  await copyAsync({ from: address, to: part.uri });
}

// The calls of one step run without a pause between them, so nothing else finds half of it.
function createFileStore(root: Directory): FileStore {
  const file = (path: string) => new File(root, ...pathNames(path));
  const folder = (path: string) => new Directory(root, ...pathNames(path));
  const found = (path: string) => [file(path), folder(path)].find((entry) => entry.exists);
  const createFolder = (target: Directory) => target.create({ intermediates: true, idempotent: true });

  /** The new file grows under another name, so that its own name always stands for a whole file. */
  async function replace(path: string, fill: (part: File) => unknown) {
    const part = file(`${path}.part`);
    createFolder(part.parentDirectory);
    if (part.exists) part.delete();
    try {
      const filling = fill(part);
      if (filling instanceof Promise) await filling;
      part.moveSync(file(path), { overwrite: true });
    } catch (error) {
      if (part.exists) part.delete();
      throw error;
    }
  }

  return {
    createFolder: async (path) => createFolder(folder(path)),
    exists: async (path) => found(path) !== undefined,
    list: async (path) => {
      const target = folder(path);
      if (!target.exists) return [];
      return target.listAsRecords().map(({ uri, isDirectory }) => ({
        name: decodeURIComponent(uri.replace(/\/$/, "").split("/").pop() ?? ""),
        isFolder: isDirectory,
      }));
    },
    size: async (path) => file(path).size,
    read: (path) => file(path).bytes(),
    readText: (path) => file(path).text(),
    open: async (path) => openLocalFile(file(path).uri),
    write: (path, content) => replace(path, (part) => part.writeSync(content)),
    download: (url, path, renew) => replace(path, (part) => downloadInBackground(url, part, renew)),
    copyFrom: (address, path) => replace(path, (part) => copyLentFile(address, part)),
    move: async (from, to) => {
      const entry = found(from);
      if (entry instanceof File) {
        createFolder(file(to).parentDirectory);
        return entry.moveSync(file(to), { overwrite: true });
      }
      if (!entry || found(to)) throw new Error(`Cannot move a folder to ${to}`);
      createFolder(folder(to).parentDirectory);
      entry.moveSync(folder(to));
    },
    remove: async (path) => found(path)?.delete(),
    address: async (path) => file(path).uri,
  };
}

/** Whether this device gives the app folders of its own. */
export const keepsFiles = true;
const documents = createFileStore(Paths.document);

/** Kept until the learner deletes it or the app. All of it can be fetched again, and Apple wants no such thing in backups. */
export const documentFiles: FileStore = {
  ...documents,
  async createFolder(path) {
    await documents.createFolder(path);
    const [outermost = ""] = pathNames(path);
    excludeFromBackup(new Directory(Paths.document, outermost).uri);
  },
};
/** The system may clear it at any time. */
export const cacheFiles = createFileStore(Paths.cache);
