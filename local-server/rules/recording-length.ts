import { open } from "node:fs/promises";

const boxes = ["ftyp", "moov", "mdat", "wide", "free", "skip"];
const matroska = 0x1a45dfa3;
const isMovie = (head: Buffer) => boxes.includes(head.toString("latin1", 4, 8));

/** By its first bytes: a file of another kind may have any name, and holds something like sound by chance. */
const isRecording = (head: Buffer) =>
  isMovie(head) ||
  /^(?:ID3|OggS|RIFF)/.test(head.toString("latin1")) ||
  head.readUInt32BE(0) === matroska ||
  (head[0] === 0xff && (head[1] ?? 0) >= 0xe0);

/** The length that a film states itself, in seconds, with or without a sound track. */
async function movieLength(read: (position: number, length: number) => Promise<Buffer>) {
  for (let position = 0; ; ) {
    const head = await read(position, 40);
    const name = head.toString("latin1", 4, 8);
    if (head.length < 16) return undefined;
    if (name === "mvhd") {
      const isLong = head[8] === 1;
      const duration = isLong ? Number(head.readBigUInt64BE(32)) : head.readUInt32BE(24);
      return duration / head.readUInt32BE(isLong ? 28 : 20);
    }
    const size = head.readUInt32BE(0);
    if (name === "moov") position += 8;
    else if (size === 1) position += Number(head.readBigUInt64BE(8));
    else if (size >= 8) position += size;
    else return undefined;
  }
}

/** What can be told of an uploaded recording; nothing when it is none. */
export async function readRecording(file: string) {
  const handle = await open(file);
  const read = async (position: number, length: number) => {
    const { buffer, bytesRead } = await handle.read(Buffer.alloc(length), 0, length, position);
    return buffer.subarray(0, bytesRead);
  };
  try {
    const head = await read(0, 12);
    if (head.length < 12 || !isRecording(head)) return undefined;
    // The library knows no films without sound, and none of a phone's.
    const tags = await import("music-metadata")
      .then(({ parseFile }) => parseFile(file, { duration: true }))
      .catch(() => undefined);
    const duration = tags?.format.duration || (isMovie(head) ? await movieLength(read) : undefined);
    return { duration, title: tags?.common.title, artist: tags?.common.artist };
  } finally {
    await handle.close();
  }
}
