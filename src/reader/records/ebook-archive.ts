const mebibyte = 1024 * 1024;

export const ebookArchiveLimits = {
  /** Bytes of a package. */
  archive: 64 * mebibyte,
  /** Bytes of all its files together, unpacked. */
  total: 256 * mebibyte,
  /** Bytes of one file, unpacked. */
  entry: 32 * mebibyte,
  entries: 5000,
} as const;

/** The files of a package by name, with the unpacked size that each declares. */
export type EbookArchiveInventory = Map<string, number>;

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be in a name.
export const controlOrBackslash = /[\u0000-\u001f\u007f-\u009f\\]/;

/** Whether a name stays within the archive when it is taken as a path. Folder entries end with "/". */
export const isSafeArchivePath = (name: string) =>
  name !== "" &&
  !name.startsWith("/") &&
  !/[#:?]/.test(name) &&
  !controlOrBackslash.test(name) &&
  !name.split("/").some((part) => part === "." || part === "..");

export function safeEbookEntryName(name: string) {
  if (!isSafeArchivePath(name)) throw new Error("Unsafe EPUB entry path");
  return name;
}

const endRecord = { signature: 0x06054b50, length: 22, longestComment: 65_535 };
const directoryHeader = { signature: 0x02014b50, length: 46 };

function findEnd(view: DataView) {
  const last = view.byteLength - endRecord.length;
  for (let position = last; position >= Math.max(0, last - endRecord.longestComment); position--) {
    const isEnd =
      view.getUint32(position, true) === endRecord.signature &&
      position + endRecord.length + view.getUint16(position + 20, true) === view.byteLength;
    if (isEnd) return position;
  }
  throw new Error("Unsupported EPUB archive");
}

/** A file of a package: where its packed bytes are, and what it claims to unpack to. */
export type EbookArchiveEntry = {
  name: string;
  size: number;
  packedSize: number;
  /** 0 for a file that is stored as it is, 8 for a deflated one. */
  method: number;
  headerOffset: number;
};

/** Reads a package's list of files and refuses what no honest book needs, before anything is unpacked. */
export function readEbookDirectory(bytes: Uint8Array): EbookArchiveEntry[] {
  if (bytes.length < endRecord.length || bytes.length > ebookArchiveLimits.archive) {
    throw new Error("EPUB archive size exceeds limit");
  }
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const end = findEnd(view);
  if (view.getUint16(end + 4, true) !== 0 || view.getUint16(end + 6, true) !== 0) {
    throw new Error("Unsupported EPUB archive");
  }
  const count = view.getUint16(end + 10, true);
  if (count < 1 || count > ebookArchiveLimits.entries || count !== view.getUint16(end + 8, true)) {
    throw new Error("EPUB entry count exceeds limit");
  }
  let offset = view.getUint32(end + 16, true);
  if (offset + view.getUint32(end + 12, true) !== end) throw new Error("Invalid EPUB directory");

  const entries = new Map<string, EbookArchiveEntry>();
  const decoder = new TextDecoder("utf-8", { fatal: true });
  let total = 0;
  for (let entry = 0; entry < count; entry++) {
    const nameStart = offset + directoryHeader.length;
    if (nameStart > end || view.getUint32(offset, true) !== directoryHeader.signature) {
      throw new Error("Invalid EPUB directory entry");
    }
    if (view.getUint16(offset + 8, true) & 1) throw new Error("Encrypted EPUB is unsupported");
    const size = view.getUint32(offset + 24, true);
    const nameLength = view.getUint16(offset + 28, true);
    const next =
      nameStart + nameLength + view.getUint16(offset + 30, true) + view.getUint16(offset + 32, true);
    total += size;
    if (next > end || size > ebookArchiveLimits.entry || total > ebookArchiveLimits.total) {
      throw new Error("EPUB expansion exceeds limit");
    }
    const name = safeEbookEntryName(decoder.decode(bytes.subarray(nameStart, nameStart + nameLength)));
    if (entries.has(name)) throw new Error("Duplicate EPUB entry");
    entries.set(name, {
      name,
      size,
      packedSize: view.getUint32(offset + 20, true),
      method: view.getUint16(offset + 10, true),
      headerOffset: view.getUint32(offset + 42, true),
    });
    offset = next;
  }
  if (offset !== end) throw new Error("Invalid EPUB central directory length");
  return [...entries.values()];
}

export const inspectEbookArchive = (bytes: Uint8Array): EbookArchiveInventory =>
  new Map(readEbookDirectory(bytes).map(({ name, size }) => [name, size]));
