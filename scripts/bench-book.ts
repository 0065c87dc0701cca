// What a long book costs: `npx tsx scripts/bench-book.ts`. Its chapters, word links and search must grow with its
// length and not faster; a search must leave the screen alive, also on a machine that is four times slower.
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { zipSync } from "fflate";
import { makeBook } from "../local-server/reader/book-maker";
import { readEbookChapterSource } from "../src/reader/books/ebook-chapter-source";
import { searchMobileEbook } from "../src/reader/books/ebook-search";
import { mapEbookWordLinks } from "../src/reader/books/ebook-word-links";
import { type EbookCanonicalChapter, ebookCanonicalChapterSchema } from "../src/reader/records/ebook-records";
import { runBenchmark, slowDown } from "./benchmark";

/**
 * Counted rounds only; the warm-up rounds come on top and leave no trace in the mean.
 */
const rounds = 30;
const words =
  "the old harbour keeps its lamps lit while every boat comes slowly home across a quiet and silver sea".split(
    " ",
  );

/** Twenty words, no two paragraphs alike. Every hundredth mentions the lighthouse. */
const paragraph = (number: number) => {
  // There are 19 words, a prime number, so any step from 1 to 7 meets each of them exactly once.
  // Number 8 starts at index 8 with step 2: "every", "comes", and so on, wrapping round to "old"
  // at the seventh word. The last word of the sentence, added below, makes it twenty.
  const turned = words.map((_, index) => words[(index * (1 + (number % 7)) + number) % words.length]);
  return `<p>${turned.join(" ")} ${number % 100 === 0 ? "lighthouse" : "boats"}.</p>`;
};

function longBook(chapterCount: number, paragraphs: number) {
  const text = (content: string) => new TextEncoder().encode(content);
  const chapters = Array.from({ length: chapterCount }, (_, chapter) => {
    // The numbers run on from chapter to chapter. Two chapters of 1,000 paragraphs therefore hold
    // the same paragraphs, 0 to 1999, as one chapter of 2,000, which the comparison of growth
    // relies on.
    const body = Array.from({ length: paragraphs }, (_, index) => paragraph(chapter * paragraphs + index));
    return `<html xmlns="http://www.w3.org/1999/xhtml"><head><title>-</title></head><body><h1>Part ${chapter + 1}</h1>${body.join("\n")}</body></html>`;
  });
  const items = chapters.map(
    (_, index) => `<item id="c${index}" href="c${index}.xhtml" media-type="application/xhtml+xml"/>`,
  );
  // The container names the package file, whose manifest names the chapters, and the spine sets
  // their order. The names c0.xhtml, c1.xhtml and so on must agree between the manifest and the
  // archive's entries.
  return zipSync({
    "META-INF/container.xml": text(
      '<container><rootfiles><rootfile full-path="book.opf"/></rootfiles></container>',
    ),
    "book.opf": text(
      `<package version="3.0"><manifest>${items.join("")}</manifest><spine>${chapters.map((_, index) => `<itemref idref="c${index}"/>`).join("")}</spine></package>`,
    ),
    ...Object.fromEntries(chapters.map((chapter, index) => [`c${index}.xhtml`, text(chapter)])),
  });
}

/**
 * The book goes through the local server's own maker, and the schema throws if a chapter does not
 * have the form that the reader's functions take.
 */
async function chaptersOf(file: Uint8Array) {
  const { chapters } = await makeBook(file);
  return chapters.map(({ cues }) =>
    ebookCanonicalChapterSchema.parse(JSON.parse(new TextDecoder().decode(cues.body))),
  );
}

/** What each piece of work costs the processor, in milliseconds. They take turns: a busy moment meets them all. */
async function costsOf(...works: (() => unknown)[]) {
  const costs = works.map(() => 0);
  // The first rounds only warm the machine up.
  for (let round = -5; round < rounds; round++) {
    for (const [index, work] of works.entries()) {
      // This counts the processor time of the whole process, not of one call. The works must
      // therefore run one after another: two at once would each be charged for both.
      const start = process.cpuUsage();
      await work();
      const { user, system } = process.cpuUsage(start);
      // Microseconds become milliseconds, and dividing by the rounds at once makes the sum a mean:
      // 30 rounds of 6,000 µs add 0.2 each and end at 6 ms. The negative rounds are left out.
      if (round >= 0) costs[index] = (costs[index] ?? 0) + (user + system) / 1000 / rounds;
    }
  }
  return costs;
}

/**
 * Chapters come straight from memory and the signal is never aborted, so the figure holds the
 * search itself, without loading or an early end.
 */
async function search(chapters: EbookCanonicalChapter[]) {
  const contentChecksum = chapters[0]?.contentChecksum ?? "";
  const loadChapter = async (index: number) => chapters[index] as EbookCanonicalChapter;
  const { signal } = new AbortController();
  const book = { chapterCount: chapters.length, contentChecksum, loadChapter, signal };
  // The empty loop is the work: it draws the results to the end and drops them.
  for await (const _ of searchMobileEbook({ query: "lighthouse", ...book }));
}

/** The same text as two chapters and as one: the more a long chapter costs beyond its length, the larger the ratio. */
async function measureGrowth() {
  const [halves = [], whole = []] = await Promise.all([
    chaptersOf(longBook(2, 1000)),
    chaptersOf(longBook(1, 2000)),
  ]);
  const works = {
    "opening a chapter": (chapters: EbookCanonicalChapter[]) => chapters.map(readEbookChapterSource),
    "its word links": (chapters: EbookCanonicalChapter[]) => chapters.map(mapEbookWordLinks),
    "a search": search,
  };
  for (const [name, work] of Object.entries(works)) {
    // The first work handles both half-length chapters in one go, so its cost is halved below.
    // With 40 ms for the two and 44 ms for the whole one, the line shows 20 and 44 ms, ratio 2.20.
    // Growth with the length alone would give 2.00.
    const [both = 0, large = 0] = await costsOf(
      () => work(halves),
      () => work(whole),
    );
    const small = both / 2;
    console.log(
      `1,000 and 2,000 paragraphs, ${name}: ${small.toFixed(0)} and ${large.toFixed(0)} ms, ratio ${(large / small).toFixed(2)}`,
    );
  }
}

async function measureSearch(file: Uint8Array) {
  const chapters = await chaptersOf(file);
  // A yardstick for the same machine and text: strip the tags, join the white space and match the
  // word, with nothing else that a search does.
  const scan = () => {
    for (const { xhtml } of chapters)
      xhtml
        .replace(/<[^>]*>/g, " ")
        .replace(/\s+/g, " ")
        .match(/lighthouse/giu);
  };
  const [time = 0, plain = 0] = await costsOf(() => search(chapters), scan);
  console.log(
    `Search over 100,000 words: ${time.toFixed(0)} ms, a plain scan of the same text ${plain.toFixed(0)} ms`,
  );
}

async function main() {
  await measureGrowth();
  const folder = mkdtempSync(path.join(tmpdir(), "brimvex-book-"));
  const material = path.join(folder, "long.epub");
  // 20 chapters of 250 paragraphs with 20 words each make the 100,000 words named in the output,
  // with 50 mentions of the lighthouse. The chapter count also stands in the text that the page is
  // searched for below, so change them together.
  const book = longBook(20, 250);
  writeFileSync(material, book);
  await measureSearch(book);

  await runBenchmark(async ({ server, openWindow }) => {
    const document = server.world.catalogue.documents.find(({ format }) => format === "epub");
    if (!document) throw new Error("There is no book");
    // The catalogue entry has to point to the long book before the page opens it.
    document.material = material;
    const page = await (await openWindow({ width: 390, height: 844 })).newPage();
    await page.goto(`${server.baseURL}/reader?id=${document.id}&sectionIndex=1`);
    await page.getByRole("button", { name: "Reading settings" }).click();
    await page.getByRole("button", { name: "Search and bookmarks" }).click();
    const field = page.getByRole("textbox", { name: "Search the whole book" });
    await field.fill("lighthouse");
    // Lets the work that filling in the field may set off pass before the measuring begins.
    await page.waitForTimeout(1_000);
    const session = await page.context().newCDPSession(page);
    await session.send("Emulation.setCPUThrottlingRate", { rate: slowDown });
    await page.evaluate(`
      globalThis.longTasks = [];
      new PerformanceObserver((list) => longTasks.push(...list.getEntries().map((entry) => Math.round(entry.duration))))
        .observe({ type: "longtask" });
    `);
    // By key, so that the press itself is no part of the measure.
    const start = performance.now();
    await field.press("Enter");
    // Watching from outside would be work for the page.
    await page.evaluate(`new Promise((resolve) => {
      const look = () => {
        if (document.body.textContent.includes("Searched 20/20 chapters")) resolve();
        else setTimeout(look, 500);
      };
      look();
    })`);
    const time = Math.round(performance.now() - start);
    const tasks = await page.evaluate<number[]>("longTasks");
    console.log(
      `In the app, ${slowDown} times slower: ${time} ms, tasks over 50 ms: ${tasks.join(", ") || "none"}`,
    );
  });
  // The server may read the book for as long as the benchmark runs, so the folder goes last.
  rmSync(folder, { recursive: true });
}

void main();
