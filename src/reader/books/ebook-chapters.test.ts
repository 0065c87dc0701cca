/** @jest-environment-options { "localServer": true } */
import { mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { strToU8, zipSync } from "fflate";
import { sha256Hex } from "@/platform/digest";
import { createFakeFileStore } from "@/platform/fake-file-store";
import { signedIn } from "../../../local-server/test-learner";
import { readReaderLink } from "../pages/reader-links";
import { type MobileEbookLoadOptions, readEbookChapters } from "./ebook-chapters";
import { EbookPictures } from "./ebook-pictures";
import { type EbookSearchProgress, searchMobileEbook } from "./ebook-search";

/**
 * Both variables are filled in once by beforeAll. The helpers below read them when they are
 * called, not when they are defined, so they may only be called from within a test.
 */
let documentId = "";
let readManifest: (targetLanguage?: string) => Promise<unknown>;

beforeAll(async () => {
  const { api } = await signedIn();
  const { list } = await api.documents.listVisible.query({
    page: 1,
    limit: 20,
    filters: { types: ["book"] },
  });
  documentId = list.find(({ title }) => title === "The Green Umbrella")?.id ?? "";
  // Asks the server anew on each call. Tests depend on that: one holds on to a manifest while its
  // addresses run out, another calls again after replaceBook to be told of the new book.
  readManifest = (targetLanguage) =>
    api.documents.getEbookReaderManifest.query({ documentId, targetLanguage });
});

const digest = async (bytes: Uint8Array) => sha256Hex(bytes);

/**
 * Each reader has an empty file store and its own EbookPictures, so nothing that one test keeps is
 * found by another. Loads of the same reader share both, which is what the tests on downloading
 * the package count on.
 */
function createReader() {
  const { store, files } = createFakeFileStore();
  const services = { digest, pictures: new EbookPictures({ files: store, digest }) };
  // Without a manifest of its own, each load fetches a fresh one, whose addresses have not run
  // out.
  const load = async (options: MobileEbookLoadOptions = {}, manifest?: unknown) =>
    readEbookChapters(manifest ?? (await readManifest()), documentId, options, services);
  return { load, files, ...services };
}

test("a chapter comes with its pictures, links, words and translations", async () => {
  const { load } = createReader();
  const { chapters, chapterIndex } = await load({ chapterIndex: 1 }, await readManifest("chinese"));
  expect(chapterIndex).toBe(1);
  // A chapter into which no entry of the table of contents leads has an empty title.
  expect(chapters.map(({ title }) => title).slice(0, 3)).toEqual([
    "",
    "Forty Umbrellas",
    "Where Were You Going?",
  ]);
  const [, open, next] = chapters;
  // Only the opened chapter is filled. The others are shells with a title and empty lists, even
  // where the book has text.
  expect(next?.cues).toEqual([]);
  expect(open?.images).toEqual([
    { afterCueIndex: 0, at: expect.any(Number), uri: expect.stringMatching(/\.jpg$/) },
  ]);
  const cue = open?.cues.find(({ text }) => text.startsWith("The Lost Property Office"));
  expect(cue?.translation).toMatch(/失物招领处/);
  // The slice proves the offsets, and the split keeps just the scheme of the address.
  // "brimvex-ebook-href" is what the resolver gives for a named place in another chapter, because
  // the anchors of that chapter are not known while this one is open.
  const links = cue?.links.map(({ start, end, href }) => [cue.text.slice(start, end), href.split(":", 2)[0]]);
  // The book's own link takes the place of the word's.
  expect(links).toContainEqual(["platform", "brimvex-ebook-href"]);
  expect(links).not.toContainEqual(["platform", "brimvex-ebook-word"]);
  expect(links).toContainEqual(["flower", "brimvex-ebook-word"]);
});

test("a book opens where it was left, where a link leads, or at its first page", async () => {
  const { load } = createReader();
  const glossary = await load({ chapterIndex: 7, anchor: "ledger" });
  // The key must belong to a sentence of the opened chapter, since it comes from that chapter's
  // anchors.
  const entry = glossary.chapters[7]?.cues.find(({ key }) => key === glossary.initialCueKey);
  expect(entry?.text).toMatch(/ledger/i);
  await expect(load({ chapterIndex: 7, anchor: "nowhere" })).rejects.toThrow("书籍链接的目标不存在。");
  // A page with a mere picture has no sentence that a link could name.
  expect(await load({ chapterIndex: 0, anchor: "cover" })).toMatchObject({ chapterIndex: 0 });

  const locator = glossary.chapters[7]?.cues[5]?.locator;
  if (!locator) throw new Error("The chapter has no sentences");
  // No chapterIndex is given here. With one, a resumeLocator would choose no sentence:
  // initialPlace then follows only an anchor or a sourceLocator.
  expect(await load({ resumeLocator: locator })).toMatchObject({
    chapterIndex: 7,
    initialCueKey: glossary.chapters[7]?.cues[5]?.key,
  });
  // Only the checksum differs, so the place itself could still be found. What decides between
  // ignoring and refusing it is the option that carries it.
  const older = { ...locator, contentChecksum: "0".repeat(64) };
  expect(await load({ resumeLocator: older })).toMatchObject({ chapterIndex: 0, initialCueKey: undefined });
  await expect(load({ sourceLocator: older })).rejects.toThrow("这个位置属于旧版本");
  // The book has eight chapters, 0 to 7, so 8 is the first index past the end.
  await expect(load({ chapterIndex: 8 })).rejects.toThrow("无效的书籍章节。");
});

test("addresses that ran out are renewed once for all, whoever gives up meanwhile", async () => {
  const { load } = createReader();
  const refreshManifest = jest.fn(() => readManifest());
  // loadSource goes on working with the manifest of this load, whose addresses are made to expire
  // below.
  const { loadSource } = await load({ chapterIndex: 1, refreshManifest });
  expect(refreshManifest).not.toHaveBeenCalled();
  localServer.control.expireAddresses({});
  // Neither load is awaited yet, so both are under way when the addresses turn out to be refused.
  // Only the first has a signal that can be aborted.
  const given = new AbortController();
  const first = loadSource(2, given.signal);
  const second = loadSource(3);
  // The first load gives up in the middle of the refresh that both wait for. The refresh must
  // still finish for the second, so it cannot hang on the signal of whichever load began it.
  refreshManifest.mockImplementationOnce(() => {
    given.abort();
    return readManifest();
  });
  await expect(first).rejects.toThrow("Request cancelled");
  await expect(second).resolves.toMatchObject({ spineIndex: 3 });
  expect(refreshManifest).toHaveBeenCalledTimes(1);

  // Fetched before the addresses expire and then passed in explicitly, as load would otherwise get
  // a fresh manifest and never meet the refusal. Without refreshManifest the 403 reaches the
  // caller.
  const manifest = await readManifest();
  localServer.control.expireAddresses({});
  await expect(load({}, manifest)).rejects.toThrow(/章节加载失败.*403/s);
  // A refreshed manifest must have the checksum of the one it replaces. Otherwise a load could go
  // on with chapters of a different version.
  const other = { ...(manifest as object), contentChecksum: "0".repeat(64) };
  await expect(load({ refreshManifest: async () => other }, manifest)).rejects.toThrow("EPUB 版本已变化");
});

test("the package is downloaded once for all who need it, kept, and never believed unchecked", async () => {
  const { load, files } = createReader();
  // A spy without an implementation passes the calls on, so the downloads are real and merely
  // counted.
  const downloads = jest.spyOn(globalThis, "fetch");
  const packages = () => downloads.mock.calls.filter(([url]) => String(url).includes(".epub")).length;
  // Two loads at once, each with its own manifest, but with one EbookPictures between them: the
  // second has to join the download of the first.
  await Promise.all([load({ chapterIndex: 1 }), load({ chapterIndex: 2 })]);
  expect(packages()).toBe(1);
  await load({ chapterIndex: 1 });
  await load({ chapterIndex: 3 });
  expect(packages()).toBe(1);

  // Overwrites bytes 100 to 199 of the kept package in place. Its length stays the same, so the
  // damage shows only when the content is checked, and the package is then downloaded a second
  // time.
  const kept = [...files.keys()].find((name) => name.endsWith(".epub")) ?? "";
  files.get(kept)?.fill(0, 100, 200);
  await load({ chapterIndex: 4 });
  expect(packages()).toBe(2);
  // The spy sits on the global fetch and would otherwise stay there for the tests that follow.
  downloads.mockRestore();
});

test("a chapter opens without its pictures while their package cannot be had", async () => {
  const { load } = createReader();
  // Taken before the spy is installed. Calling globalThis.fetch inside the mock would call the
  // mock itself without end.
  const { fetch } = globalThis;
  const storage = jest.spyOn(globalThis, "fetch").mockImplementation(async (url, options) => {
    return String(url).includes(".epub") ? new Response(null, { status: 500 }) : fetch(url, options);
  });
  // The failed download is reported by console.warn and not thrown, so the warning is expected
  // here and kept out of the output.
  const warning = jest.spyOn(console, "warn").mockReturnValue();
  const { chapters, lacksPictures } = await load({ chapterIndex: 1 });
  expect(chapters[1]).toMatchObject({ title: "Forty Umbrellas", images: [] });
  expect(lacksPictures).toBe(true);
  storage.mockRestore();
  warning.mockRestore();
  // The same reader is used again, which shows that a failed download is not remembered: the next
  // load tries once more.
  expect((await load({ chapterIndex: 1 })).lacksPictures).toBe(false);
});

test("a search finds text over the whole book, tells how far it is, and stops when it has enough", async () => {
  const { load } = createReader();
  const { loadSource, contentChecksum, chapters } = await load();
  // Collects every step that the search yields, so that a test can look at the progress as well as
  // at the last results.
  const search = async (query: string, options: { limit?: number; signal?: AbortSignal } = {}) => {
    const { signal = new AbortController().signal, limit } = options;
    const steps: EbookSearchProgress[] = [];
    const book = { contentChecksum, chapterCount: chapters.length, loadChapter: loadSource };
    for await (const step of searchMobileEbook({ query, ...book, signal, limit })) steps.push(step);
    return steps;
  };
  // Differs from the book in case, in its doubled space and in the spaces around it, none of which
  // may matter.
  const all = await search(" GREEN  umbrella ");
  expect(all.map(({ chaptersScanned }) => chaptersScanned)).toEqual([1, 2, 3, 4, 5, 6, 7, 8]);
  const results = all.at(-1)?.results ?? [];
  expect(results.length).toBeGreaterThan(3);
  for (const { text } of results) expect(text.toLowerCase()).toBe("green umbrella");

  // A result leads to its very place in the sentence that holds it.
  const found = results[2];
  const opened = await load({ sourceLocator: found?.locator });
  const cue = opened.chapters[opened.chapterIndex]?.cues.find(({ key }) => key === opened.initialCueKey);
  // The text can go into the pattern unescaped, because the loop above has shown it to be two
  // plain words with a space between them.
  expect(cue?.text.slice(opened.initialOffset)).toMatch(new RegExp(`^${found?.text}`));

  const [last] = (await search("umbrella", { limit: 2 })).slice(-1);
  // Two empty objects match any two results, but the array must have exactly that length.
  expect(last).toMatchObject({ limited: true, results: [{}, {}] });
  // The dot stands for itself and not for any character, or this would find "green". Index 7 is
  // the step of the last chapter.
  expect((await search("g.een"))[7]?.results).toEqual([]);
  // A blank query yields no step at all, not even one without results.
  expect(await search("  ", { limit: 0 })).toEqual([]);
  await expect(search("x".repeat(201))).rejects.toThrow("搜索文字不能超过 200 个字符。");
  await expect(search("x", { signal: AbortSignal.abort() })).rejects.toThrow("Request cancelled");
});

/** Puts a book of these files in the place of the sample. The first is its table of contents. */
function replaceBook(pages: Record<string, string>) {
  // The order of the keys is the order of the book. Names that are whole numbers would break it,
  // as JavaScript puts such keys first.
  const names = Object.keys(pages);
  // The address is encoded while the archive keeps the plain name: "chapter 1.xhtml" is listed as
  // "chapter%201.xhtml". The reader has to bring the two together.
  const item = (name: string, index: number) =>
    `<item id="i${index}" href="${encodeURI(name)}" media-type="application/xhtml+xml"${index ? "" : ' properties="nav"'}/>`;
  // The table of contents is left out of the spine, so the second page given becomes chapter 0,
  // the third chapter 1.
  const files = {
    "META-INF/container.xml": `<container xmlns="urn:oasis:names:tc:opendocument:xmlns:container"><rootfiles><rootfile full-path="book.opf"/></rootfiles></container>`,
    "book.opf": `<package xmlns="http://www.idpf.org/2007/opf"><metadata/><manifest>${names.map(item).join("")}</manifest><spine>${names.map((_, index) => (index ? `<itemref idref="i${index}"/>` : "")).join("")}</spine></package>`,
    ...Object.fromEntries(
      Object.entries(pages).map(([name, body]) => [
        name,
        `<html xmlns="http://www.w3.org/1999/xhtml" xmlns:epub="http://www.idpf.org/2007/ops"><head><title>A</title></head><body>${body}</body></html>`,
      ]),
    ),
  };
  const file = path.join(mkdtempSync(path.join(tmpdir(), "brimvex-")), "book.epub");
  writeFileSync(
    file,
    zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)]))),
  );
  // The document keeps its id and only its file changes, so a manifest fetched from now on
  // describes the new book.
  const document = localServer.world.catalogue.documents.find(({ id }) => id === documentId);
  if (document) document.material = file;
}

test("a book from anywhere: its file names, numbered contents, marks where to cut a word, and quotation marks", async () => {
  replaceBook({
    "nav.xhtml": `<nav epub:type="toc"><ol><li><a href="chapter%202.xhtml">The end</a></li></ol></nav>`,
    "chapter 1.xhtml": "<p>“Don’t,” he said. My um\u00ADbrel\u00ADla is in the ﬁrst café.</p>",
    "chapter 2.xhtml": `<p><a href="chapter%201.xhtml">1. The beginning</a></p>`,
  });
  const { load } = createReader();
  const { chapters, loadSource, contentChecksum } = await load();
  expect(chapters[1]?.title).toBe("The end");
  const cues = chapters[0]?.cues ?? [];
  const words = cues.flatMap(({ links }) => links.map(({ href }) => readReaderLink(href)));
  // Words come without their soft hyphens and with the ligature of "first" spelled out. The
  // apostrophe in "Don’t" belongs to the word, the quotation marks and the comma do not.
  expect(words.map((link) => link?.kind === "word" && link.word)).toEqual(
    "Don’t he said My umbrella is in the first café".split(" "),
  );

  // One link covers two sentences, so each gets a range of its own, counted from its own start: 0
  // to 2 for "1." and 0 to 13 for the rest.
  const contents = (await load({ chapterIndex: 1 })).chapters[1]?.cues.map(({ text, links }) => [
    text,
    links,
  ]);
  // The link names no fragment, so it leads to sentence 0 of chapter 0 and needs no anchors of
  // that chapter.
  const link = { start: 0, href: "brimvex-ebook:0:0" };
  expect(contents).toEqual([
    ["1.", [{ ...link, end: 2 }]],
    ["The beginning", [{ ...link, end: 13 }]],
  ]);

  const { signal } = new AbortController();
  const search = { chapterCount: 1, contentChecksum, loadChapter: loadSource, signal };
  // Straight quotation marks must find curly ones, and a match may begin within a word. Offsets
  // count in the text as shown: from "My", "la is" begins at 9, though at 11 in the document with
  // its two soft hyphens.
  for (const query of [`"don't,"`, "umbrella", "la is"]) {
    const { value } = await searchMobileEbook({ ...search, query }).next();
    const [found] = value?.results ?? [];
    const { initialCueKey, initialOffset } = await load({ sourceLocator: found?.locator });
    const text = cues.find(({ key }) => key === initialCueKey)?.text.slice(initialOffset);
    // The fallback is a word that the chapter doesn't hold, so a search without a result fails
    // here.
    expect(text?.startsWith(found?.text ?? "nothing")).toBe(true);
  }
});
