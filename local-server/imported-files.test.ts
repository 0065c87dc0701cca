/*
 * Gives `readText` and `readRecording` small files, partly made by hand and partly with names that
 * do not fit their content, and checks the text or the duration that comes back.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { readText } from "./reader/stored-documents";
import { readRecording } from "./rules/recording-length";

const folder = mkdtempSync(path.join(tmpdir(), "brimvex-"));
afterAll(() => rmSync(folder, { recursive: true }));

test.each([
  ["UTF-8 with a mark", Buffer.from("\ufeff# Café", "utf8")],
  ["UTF-16", Buffer.from("\ufeff# Café", "utf16le")],
  ["an old editor's", Buffer.from("# Café", "latin1")],
])("a text in %s reads as it was written", (_, bytes) => expect(readText(bytes)).toBe("# Café"));

test("a picture by the name of a text has no words to pay for", () =>
  expect(readText(readFileSync("assets/icon.png"))).toBe(""));

/**
 * The size in front counts its own four bytes: the "mvhd" box below has 4 bytes of name, 20 of
 * numbers and 80 of zeros, so it says 108.
 */
const box = (name: string, ...content: Buffer[]) => {
  const body = Buffer.concat([Buffer.from(name, "latin1"), ...content]);
  const size = Buffer.alloc(4);
  size.writeUInt32BE(body.length + 4);
  return Buffer.concat([size, body]);
};
/**
 * Swaps each number from the little-endian order of the machine to the big-endian order that these
 * boxes use.
 */
const numbers = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer).swap32();

// The film's header gives 600 units a second and a length of 45,000 units, hence 75 seconds.
test.each([
  [
    "a phone's film without sound",
    "film.mov",
    [
      box("ftyp", Buffer.from("qt  ", "latin1"), numbers(0)),
      box("mdat", Buffer.alloc(64)),
      box("moov", box("mvhd", numbers(0, 0, 0, 600, 45_000), Buffer.alloc(80))),
    ],
    75,
  ],
  [
    "a book that is called a song",
    "song.mp3",
    [readFileSync("local-server/material/books/green-umbrella.epub")],
    undefined,
  ],
])("%s", async (_, name, content, duration) => {
  const file = path.join(folder, name);
  writeFileSync(file, Buffer.concat(content));
  expect((await readRecording(file))?.duration).toBe(duration);
});
