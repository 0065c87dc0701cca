// Not run by the app: files in memory, for tests of what keeps files.

import { type FileStore, pathNames } from "./file-store-contract";

/**
 * Each call gives a separate, empty store. The map of files is returned beside it, so a test can
 * inspect or plant bytes directly.
 */
export function createFakeFileStore() {
  const files = new Map<string, Uint8Array>();
  // Holds folders that were created explicitly; others exist merely because a file lies below
  // them.
  const folders = new Set<string>();
  const checked = (path: string) => pathNames(path).join("/");
  // The added slash keeps "book" from matching "books/a".
  const below = (folder: string) =>
    [...files.keys(), ...folders].filter((path) => path.startsWith(`${folder}/`));
  const found = (path: string) => {
    const bytes = files.get(checked(path));
    if (!bytes) throw new Error(`There is no file ${path}`);
    return bytes;
  };
  // Bytes are copied on the way in, as `read` does on the way out, so changing an array outside
  // does not alter the stored file.
  const bytesOf = (content: string | Uint8Array) =>
    typeof content === "string" ? new TextEncoder().encode(content) : content.slice();
  // The paths below are collected before anything is deleted. A path that is not there causes no
  // error.
  const remove = (path: string) => {
    for (const name of [path, ...below(path)]) {
      files.delete(name);
      folders.delete(name);
    }
  };
  // A failed answer throws before anything is stored, so a file already at that path stays as it
  // was.
  const save = async (address: string, path: string) => {
    const response = await fetch(address);
    if (!response.ok) throw new Error(`Download failed (HTTP ${response.status})`);
    files.set(checked(path), new Uint8Array(await response.arrayBuffer()));
  };
  const store: FileStore = {
    createFolder: async (path) => void folders.add(checked(path)),
    exists: async (path) => files.has(path) || folders.has(path) || below(checked(path)).length > 0,
    // With "a/b/c.txt" and "a/d.txt", listing "a" gives the folder "b" and the file "d.txt": each
    // path is cut behind the folder and reduced to its first name, and the set removes repeats.
    list: async (folder) => {
      const names = new Set(
        below(checked(folder)).map((path) => path.slice(folder.length + 1).split("/")[0] ?? ""),
      );
      return [...names].map((name) => ({ name, isFolder: !files.has(`${folder}/${name}`) }));
    },
    size: async (path) => found(path).length,
    read: async (path) => found(path).slice(),
    readText: async (path) => new TextDecoder().decode(found(path)),
    open: async (path) => {
      const bytes = found(path);
      let offset = 0;
      return {
        size: bytes.length,
        type: "",
        close: () => {},
        // Near the end the piece is shorter than asked for, and after it empty; the offset
        // advances by what was really given.
        read: async (length) => {
          const piece = bytes.slice(offset, offset + length);
          offset += piece.length;
          return piece;
        },
      };
    },
    write: async (path, content) => void files.set(checked(path), bytesOf(content)),
    download: save,
    copyFrom: save,
    // A file may overwrite a file at the target, but a folder must find nothing there. Moving "a"
    // to "b" turns "a/x/1" into "b/x/1", because the part behind `from` is kept.
    move: async (from, to) => {
      const bytes = files.get(checked(from));
      if (!bytes && (await store.exists(to))) throw new Error(`Cannot move a folder to ${to}`);
      const moved = bytes ? [from] : below(from).filter((path) => files.has(path));
      for (const path of moved) files.set(checked(to + path.slice(from.length)), found(path));
      remove(from);
    },
    remove: async (path) => remove(checked(path)),
    address: async (path) => `file:///${checked(path)}`,
  };
  return { store, files };
}
