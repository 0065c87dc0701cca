// Makes the Chinese subtitle faces of assets/fonts/ from the full ones, each of which has some 15 MB:
// `npx tsx scripts/make-fonts.ts LXGWWenKai-Regular.ttf NotoSerifSC-Regular.ttf`.
// The first is in Debian's fonts-lxgw-wenkai, the second in the package @expo-google-fonts/noto-serif-sc.
import { readFileSync, writeFileSync } from "node:fs";
import path from "node:path";
import subsetFont from "subset-font";

const fonts = path.resolve(__dirname, "../assets/fonts");

/** What the national standard GB 2312 holds, which is what Chinese texts are written with, and Latin with accents. */
function commonCharacters() {
  const decoder = new TextDecoder("gb18030");
  const characters: string[] = [];
  for (let row = 0xa1; row <= 0xf7; row++)
    for (let cell = 0xa1; cell <= 0xfe; cell++) characters.push(decoder.decode(Uint8Array.of(row, cell)));
  for (let code = 0x20; code < 0x180; code++) characters.push(String.fromCodePoint(code));
  return `${characters.join("")}–—‘’“”…·€`.replace(/[\p{Co}\p{Cc}�]/gu, "");
}

/** Names the face anew: the licence reserves the first one's names for unchanged versions. */
function renameFont(font: Buffer, family: string) {
  const tables = Array.from({ length: font.readUInt16BE(4) }, (_, index) => {
    const entry = 12 + index * 16;
    const start = font.readUInt32BE(entry + 8);
    const tag = font.toString("latin1", entry, entry + 4);
    return { tag, data: font.subarray(start, start + font.readUInt32BE(entry + 12)) };
  });
  const renamed = tables.map(({ tag, data }) => ({
    tag,
    data: tag === "name" ? nameTable(data, family) : Buffer.from(data),
  }));
  const head = renamed.find(({ tag }) => tag === "head")?.data;
  head?.writeUInt32BE(0, 8);
  const file = joinTables(font.subarray(0, 12), renamed);
  const headStart = 12 + renamed.findIndex(({ tag }) => tag === "head") * 16 + 8;
  file.writeUInt32BE((0xb1b0afba - checksum(file)) >>> 0, file.readUInt32BE(headStart) + 8);
  return file;
}

/** The rights and the licence stay as they are written in the font. */
function nameTable(old: Buffer, family: string) {
  const texts = new Map<number, Buffer>();
  const storage = old.readUInt16BE(4);
  for (let entry = 6; entry < 6 + old.readUInt16BE(2) * 12; entry += 12) {
    const [platform, , language, name, length, offset] = [0, 2, 4, 6, 8, 10].map((at) =>
      old.readUInt16BE(entry + at),
    ) as [number, number, number, number, number, number];
    const isKept = platform === 3 && language === 0x409 && [0, 13, 14].includes(name);
    if (isKept) texts.set(name, old.subarray(storage + offset, storage + offset + length));
  }
  const names = { 1: family, 2: "Regular", 3: `${family} Regular`, 4: family, 5: "Version 1.0" };
  for (const [name, text] of [...Object.entries(names), ["6", `${family.replaceAll(" ", "")}-Regular`]])
    texts.set(Number(name), Buffer.from(text as string, "utf16le").swap16());

  const records = [...texts].sort(([a], [b]) => a - b);
  const header = Buffer.alloc(6 + records.length * 12);
  header.writeUInt16BE(records.length, 2);
  header.writeUInt16BE(header.length, 4);
  let offset = 0;
  for (const [index, [name, text]] of records.entries()) {
    const fields = [3, 1, 0x409, name, text.length, offset];
    for (const [place, field] of fields.entries()) header.writeUInt16BE(field, 6 + index * 12 + place * 2);
    offset += text.length;
  }
  return Buffer.concat([header, ...records.map(([, text]) => text)]);
}

function joinTables(header: Buffer, tables: { tag: string; data: Buffer }[]) {
  const directory = Buffer.alloc(tables.length * 16);
  const parts: Buffer[] = [];
  let start = header.length + directory.length;
  for (const [index, { tag, data }] of tables.entries()) {
    const padded = Buffer.concat([data, Buffer.alloc(-data.length & 3)]);
    directory.write(tag, index * 16, "latin1");
    directory.writeUInt32BE(checksum(padded), index * 16 + 4);
    directory.writeUInt32BE(start, index * 16 + 8);
    directory.writeUInt32BE(data.length, index * 16 + 12);
    parts.push(padded);
    start += padded.length;
  }
  return Buffer.concat([header, directory, ...parts]);
}

function checksum(data: Buffer) {
  let sum = 0;
  for (let at = 0; at < data.length; at += 4) sum = (sum + data.readUInt32BE(at)) >>> 0;
  return sum;
}

async function make() {
  const [kai, song] = process.argv.slice(2);
  if (!kai || !song) throw new Error("Name the two full fonts, Kai first.");
  const text = commonCharacters();
  for (const { source, family, file } of [
    { source: kai, family: "Subtitle Kai", file: "SubtitleKai-Regular.ttf" },
    { source: song, family: "Subtitle Song", file: "SubtitleSong-Regular.ttf" },
  ]) {
    const small = await subsetFont(readFileSync(source), text, {
      targetFormat: "truetype",
      keepFeatures: [],
      noHinting: true,
      preserveNameIds: [13, 14],
    });
    const font = renameFont(small, family);
    writeFileSync(path.join(fonts, file), font);
    console.log(`${file}: ${(font.length / 1e6).toFixed(1)} MB`);
  }
}

void make();
