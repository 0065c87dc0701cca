import { File, FileMode } from "expo-file-system";

export type LocalFile = {
  /** In bytes. */
  size: number;
  /** The MIME type as far as the device knows it, else an empty text. */
  type: string;
  /** When it was last changed, in milliseconds since the epoch, where the device knows it. */
  lastModified?: number | null;
  /** The next bytes of the file, at most so many; empty at its end. */
  read(length: number): Promise<Uint8Array>;
  close(): void;
};

/** Opens a file that a picker, a share or a download left on the device, for reading from its beginning. */
export async function openLocalFile(uri: string): Promise<LocalFile> {
  const file = new File(uri);
  // Otherwise it is opened for writing as well, which an iPhone refuses for a protected file.
  const handle = file.open(FileMode.ReadOnly);
  return {
    size: file.size,
    type: file.type,
    lastModified: file.lastModified,
    read: async (length) => handle.readBytes(length),
    close: () => handle.close(),
  };
}
