/*
 * Loads sections of a small made document through a fetch that answers from a map instead of the
 * network. Each test changes the stored objects, the artifacts or the choice of section and looks
 * at what comes back. Trouble with the source text has to reject the load, while trouble with
 * sentences or translations is only reported beside a text that can still be read.
 */
import { type MadeDocument, makeDocument } from "../../../local-server/reader/document-maker";
import { loadDocumentReaderSection, OutdatedArtifacts, readDocumentSections } from "./document-sections";
import type { DocumentReaderArtifacts } from "./reader-artifacts";

/**
 * The second section mixes in inline HTML: the sentence expected below has a space for the line
 * break and keeps the script tag as visible text.
 */
const markdown =
  "# One\n\nIt rained. We stayed in.\n\n# Two\n\nThen the sun came<br>out<script>alert()</script>.\n\n- a cat\n- a dog\n";
const made = makeDocument({
  documentId: "doc_rain",
  markdown,
  language: "english",
  targetLanguages: ["chinese"],
  // The translation can be worked out from the sentence, so a test can check each cue without a
  // list of its own.
  translate: (sentence) => `译：${sentence}`,
});

/** What the storage holds, by address; a test may put something else there. */
let stored: Map<string, string>;
const realFetch = globalThis.fetch;
// Every test gets a fresh copy of the objects, so one that is spoiled or deleted does not reach
// the next test. An address that is not in the map answers with status 403.
beforeEach(() => {
  stored = new Map(made.objects);
  globalThis.fetch = async (address) => {
    const body = stored.get(String(address));
    return body === undefined ? new Response(null, { status: 403 }) : new Response(body);
  };
});
afterEach(() => {
  globalThis.fetch = realFetch;
});

/**
 * The object key serves as the URL, which is how the replaced fetch finds the body in the map.
 */
const manifest = ({ objectKey, checksum, setChecksum }: MadeDocument["source"]) => ({
  url: objectKey,
  checksum,
  setChecksum,
});
const translation = made.translations.get("chinese");
/**
 * The sentences name the set of source texts they were cut from; a different `sourceChecksum`
 * makes them count as belonging to another text.
 */
const artifacts: DocumentReaderArtifacts = {
  source: manifest(made.source),
  cues: { ...manifest(made.cues), sourceChecksum: made.source.setChecksum },
  translation: translation && manifest(translation),
  readerSections: made.sections.map(({ sectionId }) => ({
    id: sectionId,
    source: made.source.sectionKeys.get(sectionId),
    cues: made.cues.sectionKeys.get(sectionId),
    translation: translation?.sectionKeys.get(sectionId),
  })),
  sections: made.sections,
};
/**
 * Opens the second section unless a test calls the loader itself, so the tests that spoil an
 * object have to pick one of that section.
 */
const load = (changed: Partial<DocumentReaderArtifacts> = {}, language?: string) =>
  loadDocumentReaderSection("doc_rain", { ...artifacts, ...changed }, { chapterIndex: 1 }, language);

test("a section comes with its sentences and their translations", async () => {
  const loaded = await load({}, "chinese");
  expect(loaded).toMatchObject({ sectionIndex: 1, cueError: null, translationError: null });
  expect(loaded.cues?.cues.map(({ kind, text }) => `${kind}: ${text}`)).toEqual([
    "title: Two",
    "sentence: Then the sun came out<script>alert()</script>.",
    "sentence: a cat",
    "sentence: a dog",
  ]);
  for (const { key, text } of loaded.cues?.cues ?? [])
    expect(loaded.translation?.cueTranslations[key]).toBe(`译：${text}`);
  const texts = (await readDocumentSections("doc_rain", artifacts)).map(({ contentText }) => contentText);
  expect(texts[0]).toBe("One\n\nIt rained. We stayed in.");
});

// In the last row the page and the saved section disagree, and the page wins.
test.each([
  [{}, 0],
  [{ chapterIndex: 7, sectionId: "sec_rainn2" }, 1],
  [{ pageNumber: 12, resumeSectionId: "sec_rainn2" }, 1],
  [{ pageNumber: 11, resumeSectionId: "sec_rainn1" }, 1],
])("%j opens section %i", async (choice, expected) => {
  // Only the second section has a first page, 11, so pages 11 and 12 both lead to it.
  const sections = made.sections.map((section, index) => ({
    ...section,
    pageStart: index === 1 ? 11 : null,
  }));
  const loaded = await loadDocumentReaderSection("doc_rain", { ...artifacts, sections }, choice);
  expect(loaded.sectionIndex).toBe(expected);
});

test("what is wrong with the text stops the load", async () => {
  const corrupted = made.source.sectionKeys.get("sec_rainn2") ?? "";
  // One added space is enough to break the checksum of the body. This and the 403 below must be
  // OutdatedArtifacts, the error on which the caller fetches new addresses and tries again.
  stored.set(corrupted, `${stored.get(corrupted)} `);
  await expect(load()).rejects.toEqual(new OutdatedArtifacts("文档资源校验失败。"));
  stored.delete(corrupted);
  await expect(load()).rejects.toEqual(new OutdatedArtifacts("文档资源加载失败（HTTP 403）。"));
  await expect(load({ readerSections: [] })).rejects.toThrow("文档章节暂不可用。");
  // The set checksum announced for the source no longer agrees with the manifest that is read.
  const otherSet = { ...artifacts.source, setChecksum: "0".repeat(64) };
  await expect(load({ source: otherSet })).rejects.toThrow("文档正文版本校验失败。");
});

const another = "0".repeat(64);
// Each row gives the changed artifacts, then the expected errors of the sentences and of the
// translation. Translations are looked up by the keys of sentences, so without usable sentences
// there is a translation error too, even where their absence is itself no error.
test.each<[string, Partial<DocumentReaderArtifacts>, string | null, string | null]>([
  [
    "not cut yet",
    { cues: null, cuesUnavailable: true },
    "文档句子索引尚未生成。",
    "文档句子索引不可用，无法显示译文。",
  ],
  ["without sentences", { cues: null }, null, "文档句子索引不可用，无法显示译文。"],
  [
    "with sentences of another text",
    { cues: { ...manifest(made.cues), sourceChecksum: another } },
    "文档句子索引版本校验失败。",
    "文档句子索引不可用，无法显示译文。",
  ],
  ["not translated", { translation: null, translationUnavailable: true }, null, "该语言的文档译文尚未生成。"],
  [
    "with another translation than announced",
    { translation: { ...manifest(made.source), setChecksum: another } },
    null,
    "文档资源校验失败。",
  ],
])("a text %s can still be read", async (_, changed, cueError, translationError) => {
  const loaded = await load(changed, "chinese");
  expect(loaded.sourceSection?.contentText).toContain("Then the sun came");
  expect(loaded).toMatchObject({ cueError, translationError });
});

// Other failures of the sentences end up in `cueError`. The signal is aborted just as their first
// record is asked for, and the body is still delivered, so the load has to notice the abort itself
// and reject.
test("a cancelled load is no failure of the sentences", async () => {
  const cancelled = new AbortController();
  const answer = globalThis.fetch;
  globalThis.fetch = async (address) => {
    if (String(address).includes("/cues/")) cancelled.abort();
    return answer(address);
  };
  const loading = loadDocumentReaderSection("doc_rain", artifacts, {}, undefined, cancelled.signal);
  await expect(loading).rejects.toMatchObject({ name: "AbortError" });
});
