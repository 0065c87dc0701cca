import { Inflate } from "fflate";
import { throwIfAborted } from "@/platform/signals";
import {
  type EbookArchiveEntry,
  ebookArchiveLimits,
  readEbookDirectory,
} from "@/reader/records/ebook-archive";
import { atPace, type Steps } from "./work-pace";

/** Even the densest data unpack to some 8 MB from so many bytes, so a lying archive is caught before it fills memory. */
const pieceLength = 8192;
const localHeader = { signature: 0x04034b50, length: 30 };

function packedBytes(bytes: Uint8Array, { headerOffset, packedSize }: EbookArchiveEntry) {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const header = headerOffset + localHeader.length;
  if (header > bytes.length || view.getUint32(headerOffset, true) !== localHeader.signature) {
    throw new Error("Invalid EPUB directory entry");
  }
  const start = header + view.getUint16(headerOffset + 26, true) + view.getUint16(headerOffset + 28, true);
  if (start + packedSize > bytes.length) throw new Error("Invalid EPUB directory entry");
  return bytes.subarray(start, start + packedSize);
}

/** Unpacks an entry piece by piece, so that the one who asks for it can pause between two. */
function* unpack(bytes: Uint8Array, entry: EbookArchiveEntry): Steps<Uint8Array> {
  const packed = packedBytes(bytes, entry);
  const unpacked = new Uint8Array(entry.size);
  let length = 0;
  const add = (piece: Uint8Array) => {
    if (length + piece.length > Math.min(entry.size, ebookArchiveLimits.entry)) {
      throw new Error("EPUB 图片解压大小超过声明。");
    }
    unpacked.set(piece, length);
    length += piece.length;
  };
  if (entry.method === 0) add(packed);
  else if (entry.method === 8) {
    const inflate = new Inflate(add);
    for (let offset = 0; offset < packed.length; offset += pieceLength) {
      if (offset > 0) yield;
      inflate.push(packed.subarray(offset, offset + pieceLength), offset + pieceLength >= packed.length);
    }
  } else throw new Error("Unsupported EPUB archive");
  if (length !== entry.size) throw new Error("EPUB 图片解压大小不一致。");
  return unpacked;
}

/** An inspected package whose files can be read one by one. */
export class EbookArchive {
  readonly entries: ReadonlyMap<string, EbookArchiveEntry>;

  constructor(private readonly bytes: Uint8Array) {
    this.entries = new Map(readEbookDirectory(bytes).map((entry) => [entry.name, entry]));
  }

  async read(path: string, pause: () => Promise<void>, signal?: AbortSignal) {
    throwIfAborted(signal);
    const entry = this.entries.get(path);
    if (!entry) throw new Error("EPUB 原书缺少章节或图片。");
    return atPace(unpack(this.bytes, entry), signal, pause);
  }
}
