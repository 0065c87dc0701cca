import type { LocalFile } from "./files";

/**
 * One of the app's own folders. Paths are relative to it, with "/" between names; a name is taken as it stands, so
 * "a%2Fb" is one folder and not two. A name can never lead out of the folder.
 */
export type FileStore = {
  /** Makes the folder and those above it. One that exists stays as it is. */
  createFolder(path: string): Promise<void>;
  /** Whether a file or a folder stands there. */
  exists(path: string): Promise<boolean>;
  /** Empty for a folder that does not exist. */
  list(folder: string): Promise<{ name: string; isFolder: boolean }[]>;
  /** In bytes. */
  size(path: string): Promise<number>;
  read(path: string): Promise<Uint8Array>;
  readText(path: string): Promise<string>;
  /** For reading a large file piece by piece. */
  open(path: string): Promise<LocalFile>;
  /** The file is replaced as a whole or, on a failure, not at all. Missing folders are made. */
  write(path: string, content: string | Uint8Array): Promise<void>;
  /**
   * Saves what the address answers, straight to the file. Nothing is left behind unless the answer was complete and a
   * success. `renew` gives a new address of the same file: one that is signed may have ended before the download has.
   */
  download(url: string, path: string, renew: () => Promise<string>): Promise<void>;
  /** Takes a copy of a file that a picker or a share left on the device. */
  copyFrom(address: string, path: string): Promise<void>;
  /** A file replaces the one at its new place. A folder needs a free place, where browsers put its files one by one. */
  move(from: string, to: string): Promise<void>;
  /** With everything in it. What does not exist is fine. */
  remove(path: string): Promise<void>;
  /** What pictures and players take. Good until the app ends: never to be stored. */
  address(path: string): Promise<string>;
};

/** The names of a path, or an error if one of them could lead elsewhere. */
export function pathNames(path: string) {
  const names = path.split("/");
  if (names.some((name) => name === "" || name === "." || name === ".." || name.includes("\0"))) {
    throw new Error(`Unsafe file path: ${path}`);
  }
  return names;
}
