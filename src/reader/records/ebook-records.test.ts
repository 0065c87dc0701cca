/*
 * Exercises the checks on a book's records: contents entries, translated sentences with link
 * markers, translation policies and the archive's list of files. The marker test works on one
 * sentence whose source text holds four tokens, an outer link around an inner one. The archive
 * test builds a real zip and then damages copies of it.
 */
import { zipSync } from "fflate";
import { inspectEbookArchive } from "./ebook-archive";
import type { EbookCue } from "./ebook-records";
import { ebookTocSchema } from "./ebook-toc";
import {
  ebookTranslationParts,
  readEbookTranslationEntries,
  translationPolicyChecksum,
} from "./ebook-translations";

const entry = (depth: number, href: string | null = null) => ({ label: "Chapter", depth, href });

test.each([
  ["levels that follow each other", [entry(0), entry(1), entry(2), entry(0), entry(1)], null],
  ["a first entry below nothing", [entry(1)], "Invalid EPUB TOC hierarchy"],
  ["a skipped level", [entry(0), entry(2)], "Invalid EPUB TOC hierarchy"],
  ["targets in the book", [entry(0, "text/ch1.xhtml#p3"), entry(0, "text/ch%201.xhtml")], null],
  ...["/ch1.xhtml", "#p3", "../ch1.xhtml", "%2e%2e/ch1.xhtml", "a b.xhtml", "mailto:x", "ch%ZZ.xhtml"].map(
    (href) => [href, [entry(0, href)], "EPUB TOC target must be archive-local"] as const,
  ),
] as const)("contents: %s", (_, entries, message) => {
  const result = ebookTocSchema.safeParse({ source: "nav", entries });
  // `message && [message]` leaves null for lists that should pass and otherwise demands exactly
  // one issue.
  expect(result.error?.issues.map((issue) => issue.message) ?? null).toEqual(message && [message]);
});

const key = "a".repeat(64);
const token = (number: number, owner = key) => `⟦epub:${owner}:${number}⟧`;
const link = (number: number, element: string, edge: "open" | "close") => ({
  token: token(number),
  elementCfi: `epubcfi(/6/2!/4/${element})`,
  edge,
});
/**
 * The link of tokens 0 and 3 encloses that of tokens 1 and 2. The final ⟦epub:x⟧ is in the visible
 * text and has no marker, so it must survive as ordinary words.
 */
const cue = {
  cueKey: key,
  text: "See the note and this sign: ⟦epub:x⟧.",
  translationInput: {
    text: `See ${token(0)}the ${token(1)}note${token(2)}${token(3)} and this sign: ⟦epub:x⟧.`,
    markers: [link(0, "2", "open"), link(1, "4", "open"), link(2, "4", "close"), link(3, "2", "close")],
  },
} as EbookCue;

test("a translation keeps each marker once, links nested, in whatever order its language needs", () => {
  const parts = ebookTranslationParts(cue, `⟦epub:x⟧：${token(0)}${token(1)}注${token(2)}${token(3)}。`);
  expect(parts.map((part) => ("text" in part ? part.text : part.marker.edge))).toEqual([
    "⟦epub:x⟧",
    "：",
    "open",
    "open",
    "注",
    "close",
    "close",
    "。",
  ]);
  // Each key is the message that its text must raise: the inner pair dropped, the outer link
  // closed before the inner, one token used twice, and a full set followed by an unfinished token.
  const broken = {
    "Missing protected EPUB marker": token(0) + token(3),
    "Unbalanced EPUB link markers": token(0) + token(1) + token(3) + token(2),
    "Unknown or duplicate protected EPUB marker": token(0) + token(0),
    "Malformed protected EPUB marker": `${token(0)}${token(1)}${token(2)}${token(3)}⟦epub:`,
  };
  for (const [message, text] of Object.entries(broken)) {
    expect(() => ebookTranslationParts(cue, text)).toThrow(message);
  }
});

test("every sentence of a chapter has one translation", () => {
  const cues = [{ cueKey: key }, { cueKey: "b".repeat(64) }];
  const texts = (...keys: string[]) => keys.map((cueKey) => ({ cueKey, text: "译文" }));
  expect(readEbookTranslationEntries(cues, texts("b".repeat(64), key)).size).toBe(2);
  expect(() => readEbookTranslationEntries(cues, texts(key))).toThrow("Translation cue count mismatch");
  // Two entries for two sentences agree in number, so only the repeated key can give this one
  // away.
  expect(() => readEbookTranslationEntries(cues, texts(key, key))).toThrow("Invalid or duplicate");
});

test("the order of its parameters does not change a policy", async () => {
  const policy = (parameters: Record<string, number>) =>
    translationPolicyChecksum({
      provider: "p",
      model: "m",
      promptVersion: "1",
      sourceLanguage: "en",
      targetLanguage: "chinese",
      segmentationVersion: "1",
      contextVersion: "1",
      parameters,
    });
  // The same pairs in another order must agree; the next line shows that values still count.
  expect(await policy({ a: 1, b: 2 })).toBe(await policy({ b: 2, a: 1 }));
  expect(await policy({ a: 1, b: 2 })).not.toBe(await policy({ a: 1, b: 3 }));
});

/** Changes a number in the first directory header of an archive. */
function tamper(archive: Uint8Array, offset: number, value: number) {
  const bytes = archive.slice();
  const view = new DataView(bytes.buffer);
  // The end record takes the last 22 bytes when there is no archive comment, and the directory
  // offset sits 16 bytes into it, so 6 before the end.
  const directory = view.getUint32(bytes.length - 6, true);
  view.setUint32(directory + offset, value, true);
  return bytes;
}

test("an archive is judged by its list of files, before anything is unpacked", () => {
  const content = new Uint8Array(10);
  const archive = zipSync({ "META-INF/": [new Uint8Array(), {}], "OEBPS/ch1.xhtml": content });
  expect([...inspectEbookArchive(archive)]).toEqual([
    ["META-INF/", 0],
    ["OEBPS/ch1.xhtml", 10],
  ]);
  // 21 bytes is one less than an end record. An added byte makes the end record stop short of the
  // end of the file. 40 MiB breaks the 32 MiB limit for one file while the total stays under 256
  // MiB.
  const bad: [string, Uint8Array][] = [
    ["EPUB archive size exceeds limit", new Uint8Array(21)],
    ["Unsupported EPUB archive", Uint8Array.from([...archive, 0])],
    ["Encrypted EPUB is unsupported", tamper(archive, 8, 1)],
    ["EPUB expansion exceeds limit", tamper(archive, 24, 40 * 1024 * 1024)],
    ...["../x", "/x", "a:b", "a?b", "a\\b"].map((name): [string, Uint8Array] => [
      "Unsafe EPUB entry path",
      zipSync({ [name]: content }),
    ]),
  ];
  for (const [message, bytes] of bad) expect(() => inspectEbookArchive(bytes)).toThrow(message);
});
