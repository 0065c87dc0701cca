/*
 * Cuts small made-up texts into pages and checks what lands on which page, and that places in the
 * text are found again afterwards. Most tests build a block, give it a page of a chosen capacity,
 * and read the pages back as strings of HTML. Some sweep over many lengths or sizes, since a fault
 * in cutting may show at a single length. The last one sends a long mixed text through several
 * font sizes and compares it with its source.
 */
import { readHtmlText } from "./html-blocks";
import { calculateReaderPageLayout, paginateReaderBlocks } from "./pagination";
import type { ReaderBlock } from "./reader-blocks";
import {
  type ReaderAnchor,
  type ReaderFragment,
  type ReaderPage,
  readerAnchorPage,
  readerPageAnchor,
  readerPageEnds,
  readerSearchPage,
  showSamePassage,
} from "./reader-pages";

/**
 * One section named s1 with nothing but HTML. Fields in the second argument win over these, as
 * they are spread last.
 */
const block = (contentHtml: string, more: Partial<ReaderBlock> = {}): ReaderBlock => ({
  id: "s1",
  sectionId: "s1",
  sectionIndex: 0,
  title: null,
  contentHtml,
  contentText: "",
  cues: [],
  translationText: null,
  ...more,
});
/**
 * With the default word, a run of n words is 5n - 1 characters long: 30 words make 149.
 */
const words = (count: number, word = "abcd") => Array(count).fill(word).join(" ");
/**
 * Lines and their height stay the same, so the capacity alone decides where these pages end.
 */
const narrow = (capacity: number) => ({ lineCapacity: 12, capacity, lineHeight: 31 });
const htmlOf = (page?: ReaderPage) =>
  page?.fragments.map((part) => (part.kind === "html" ? part.html : part.text));
/**
 * Cuts and block borders change the white space, so texts are compared without it.
 */
const squeezed = (text: string) => text.replace(/\s+/g, "");

// In the first row 331 / 17 gives 19 to a line and 575 / 31 gives 18 lines, and the planned share
// brings their product of 342 down to 307. The second is too narrow and gets the least line of 12.
// The third has no room for a line, counts as one, and its capacity is raised to that full line of
// 19. In the fourth the scale shrinks both counts to 14.
test.each([
  [
    { width: 331, height: 575 },
    { lineCapacity: 19, capacity: 307 },
  ],
  [
    { width: 150, height: 100 },
    { lineCapacity: 12, capacity: 32 },
  ],
  [
    { width: 331, height: 10 },
    { lineCapacity: 19, capacity: 19 },
  ],
  [
    { width: 331, height: 575, fontScale: 1.3 },
    { lineCapacity: 14, capacity: 176 },
  ],
])("a page of %j", (box, layout) =>
  expect(calculateReaderPageLayout({ fontSize: 17, lineHeight: 31, ...box })).toMatchObject(layout),
);

describe("the last paragraph of a page", () => {
  const html = `<p>${"a".repeat(50)}</p><p>${words(30)}</p>`;

  // The first 25 words fill the page and end at 124. The space there belongs to neither piece, so
  // the rest begins at 125.
  test("is cut so that it fills the page, and a place in it is found on either side", () => {
    const pages = paginateReaderBlocks([block(html)], narrow(100));
    expect(
      pages.map(({ fragments }) => fragments.map(({ id, ...part }) => [id, "source" in part && part.source])),
    ).toEqual([
      [
        ["s1:fragment:0", { fragmentIndex: 0, start: 0, end: 50 }],
        ["s1:fragment:1:fill", { fragmentIndex: 1, start: 0, end: 124 }],
      ],
      [["s1:fragment:1:rest", { fragmentIndex: 1, start: 125, end: 149 }]],
    ]);
    const pageAt = (offset: number) => readerAnchorPage(pages, { blockId: "s1", fragmentIndex: 1, offset });
    // The dropped space still counts as part of the first piece, and an offset past the end falls
    // to the last piece.
    expect([124, 125, 999].map(pageAt)).toEqual([0, 1, 1]);
    expect(readerPageAnchor(pages[1] as ReaderPage)).toEqual({
      blockId: "s1",
      fragmentIndex: 1,
      offset: 125,
    });
  });

  // The replacements touch the first word only. The plain text fits at 120, so it is the picture
  // that does not fit at 200.
  test.each([
    ["stays whole where there is room", html, 120, 1],
    ["moves whole when it holds a link", html.replace("abcd", '<a href="x">abcd</a>'), 100, 2],
    ["moves whole when it holds a picture", html.replace("abcd", '<img src="x">'), 200, 2],
  ])("%s", (_, source, capacity, count) => {
    const pages = paginateReaderBlocks([block(source)], narrow(capacity));
    expect(pages).toHaveLength(count);
    // A piece that was cut off carries this in its id, so its absence shows that the paragraph was
    // not divided.
    expect(JSON.stringify(pages)).not.toContain(":fill");
  });
});

test("a heading goes along to the page of what it stands over", () => {
  // The link keeps the last paragraph from being cut to fill the first page, so it moves whole and
  // the heading has to follow.
  const html = `<p>${words(20)}</p><h2>News</h2><p>${words(12)} <a href="x">x</a></p>`;
  const pages = paginateReaderBlocks([block(html)], narrow(90));
  expect(pages.map(({ fragments }) => fragments.length)).toEqual([1, 2]);
});

// Carrying headings on to the next page would never end here, since every page holds nothing else.
// Such a page is finished as it stands.
test("headings in a row fill their pages", () => {
  const pages = paginateReaderBlocks([block("<h2>News</h2>".repeat(20))], narrow(120));
  expect(pages.map(({ fragments }) => fragments.length)).toEqual([6, 6, 6, 2]);
});

test.each([
  ["p", "again", 1.3],
  ["li", "again", 1.3],
  ["p", '<a href="x">again</a>', 1.3],
  ["p", "again", 2.4],
])("a heading never stands alone because the text below it is a little too long: %s, %s, %s", (...row) => {
  const [tag, word, fontScale] = row;
  const box = { fontSize: 20, lineHeight: 37, fontScale, width: 346, height: 704 };
  // Passes through the lengths at which the text just stops fitting below its heading.
  for (let count = 10; count < 120; count++) {
    const [first] = paginateReaderBlocks(
      [block(`<h1>The ringing thing</h1><${tag}>${words(count, word)}</${tag}>`)],
      calculateReaderPageLayout(box),
    );
    // The count is compared along with the result, so that a failure tells which length broke.
    expect([count, first?.fragments.length]).toEqual([count, 2]);
  }
});

test("a narrow table gives every column room for its longest word, and the rest to those with more text", () => {
  const rows = ["<th>Bird<th>Tuesday<th>What it did", `<td>Heron<td>12<td>${words(9, "stood")}`];
  const html = `<table>${rows.map((row) => `<tr>${row}</tr>`).join("")}</table>`;
  const [page] = paginateReaderBlocks([block(html)], { ...narrow(290), lineCapacity: 17 });
  const drawn = htmlOf(page) ?? [];
  const shares = drawn.map((row) =>
    [...(row?.matchAll(/width="(\d+)%"/g) ?? [])].map(([, share]) => Number(share)),
  );
  // Rows are drawn as separate pieces, so their columns line up only if the widths agree.
  expect(shares[1]).toEqual(shares[0]);
  const [bird = 0, tuesday = 0, did = 0] = shares[0] ?? [];
  expect(bird).toBeLessThan(tuesday);
  expect(tuesday).toBeLessThan(did);
  // Its seven letters, drawn smaller than running text.
  expect((tuesday / 100) * 17).toBeGreaterThan(7 * 0.52 * 0.8);
});

test("a table with more columns than the page has room for is read row by row", () => {
  const months = ["", "January", "February", "March", "April", "May", "June", "July", "August"];
  const row = (cells: string[], cell: string) =>
    `<tr>${cells.map((text) => `<${cell}>${text}`).join("")}</tr>`;
  // The second row has four cells under nine headings, one of them empty.
  const html = `<table>${row(months, "th")}${row(["Rain", "12", "", "<a href='x'>9</a>"], "td")}</table>`;
  const [page] = paginateReaderBlocks([block(html)], { ...narrow(290), lineCapacity: 17 });
  const [head, rain] = htmlOf(page) ?? [];
  expect(head).toMatch(/^<p><b>–<\/b>\u2003<b>January<\/b>/);
  // An empty cell is shown as a dash, while the five cells that the row lacks leave no trace.
  expect(rain).toBe('<p>Rain\u200312\u2003–\u2003<a href="x">9</a></p>');
});

test("a marked passage stays marked when the pages are cut anew, and no other is", () => {
  const source = block(`<p>${words(30)}</p><p>${words(60, "held")}</p><p>${words(30)}</p>`);
  const fragments = (capacity: number) =>
    paginateReaderBlocks([source], narrow(capacity)).flatMap((page) => page.fragments);
  // Taken from large pages and looked for in small ones, so the passage and its pieces differ in
  // length and id.
  const held = fragments(400).find(({ text }) => text.startsWith("held")) as ReaderFragment;
  const marked = fragments(80).filter((fragment) => showSamePassage(fragment, held));
  expect(marked.length).toBeGreaterThan(1);
  // Equality rules out both a lost piece and a marked neighbour, whose words would differ.
  expect(marked.map(({ text }) => text).join(" ")).toBe(held.text);
});

test("sections share a page unless they are kept apart", () => {
  const blocks = [block("<p>one</p>"), block("<p>two</p>", { id: "s2", sectionId: "s2", sectionIndex: 1 })];
  expect(paginateReaderBlocks(blocks, narrow(100))).toMatchObject([{ sectionIds: ["s1", "s2"] }]);
  // The count of pages starts again at 0 in the second section, although its page is the second
  // one of the text.
  expect(paginateReaderBlocks(blocks, narrow(100), { separateSections: true })).toMatchObject([
    { sectionIds: ["s1"], pageIndexWithinSection: 0 },
    { sectionIds: ["s2"], pageIndexWithinSection: 0, sectionIndex: 1 },
  ]);
});

test("a paragraph longer than a page stays one paragraph on each of its pages", () => {
  // Numbered words, so that a lost, doubled or misplaced one shows.
  const long = Array.from({ length: 90 }, (_, index) => `w${index}`).join(" ");
  const pages = paginateReaderBlocks([block(`<p>${words(9)}</p><p>${long}</p>`)], narrow(80));
  const drawn = pages.flatMap(htmlOf);
  // One piece of the long paragraph on each page, and the short paragraph that shares the first
  // page with it.
  expect(drawn).toHaveLength(pages.length + 1);
  expect(
    drawn
      .slice(1)
      .join(" ")
      .replace(/<\/?p>/g, ""),
  ).toBe(long);
});

test("a picture higher than the page gets one of its own, and the text goes on after it", () => {
  const pages = paginateReaderBlocks(
    [block('<p>before</p><img src="a"><p><img src="b">after</p>')],
    narrow(61),
  );
  expect(pages.map(htmlOf)).toEqual([
    ["<p>before</p>"],
    ['<img src="a">'],
    ['<img src="b">'],
    ["<p>after</p>"],
  ]);
  // The third element is spread over two pages: its picture is on page 2, and offset 3 lies in the
  // text after it, on page 3.
  expect(readerAnchorPage(pages, { blockId: "s1", fragmentIndex: 2, offset: 3 })).toBe(3);
});

test("a cut paragraph keeps its signs, a cut program its lines, and a character its halves", () => {
  const limit = narrow(36);
  const text = (html: string) =>
    paginateReaderBlocks([block(html)], limit)
      .flatMap(htmlOf)
      .join("");
  // Entities are decoded once and escaped again where needed. Decoding twice would turn the last
  // one into a plain sign.
  expect(text(`<p>${words(12)} don&#39;t &mdash; &amp;lt; ${words(12)}</p>`)).toContain("don't — &amp;lt;");
  // The indent of the very first line goes, that of the lines after it stays.
  expect(text(`<pre>${"  if (a) {\n".repeat(9)}</pre>`)).toMatch(/^<pre>if \(a\) \{\n {2}if/);
  // Each of these characters takes two UTF-16 units and there is no space between them, so cuts
  // have to fall between whole pairs.
  expect(text(`<p>${"𠮷".repeat(200)}</p>`).replace(/<\/?p>/g, "")).toBe("𠮷".repeat(200));
});

test("program text is cut between its lines, which keep their indents", () => {
  const lines = Array.from({ length: 40 }, (_, index) => `${"  ".repeat(index % 4)}wait(${index}, for, it);`);
  const program = `<pre>${lines.join("\n")}</pre>`;
  for (const html of [program, `<figure>${program}</figure>`]) {
    // A longer paragraph in front moves the first cut through the program.
    for (let count = 1; count < 20; count++) {
      const [, ...drawn] = paginateReaderBlocks(
        [block(`<p>${words(count)}</p>${html}`)],
        narrow(130),
      ).flatMap(htmlOf);
      expect(drawn.length).toBeGreaterThan(2);
      // The line break at a cut belongs to neither piece, so joining with one restores the program
      // exactly.
      expect(drawn.join("\n").replace(/<[^>]+>/g, "")).toBe(lines.join("\n"));
    }
  }
});

test("a text that is cut keeps what marks its words, and a list its numbers", () => {
  const html = `<p>${words(20)} <b>bold ${words(20)} <i>both</i></b> ${words(20)}</p>
    <ol start="3"><li>${words(30)} <a href="x">link</a><ol><li>one</li><li>two ${words(30)}</li></ol></li></ol>`;
  const drawn = paginateReaderBlocks([block(html)], narrow(60))
    .flatMap(htmlOf)
    .join("\n");
  // Runs of the filler word shrink to one sign, so the snapshot shows the structure and not how
  // many words fit.
  const short = drawn.replace(/abcd( abcd)*/g, "…");
  expect(short).toMatchInlineSnapshot(`
"<p>…</p>
<p><b>bold …</b></p>
<p><b>… <i>both</i></b> …</p>
<p>…</p>
<ol start="3"><li>…</li></ol>
<ol start="3"><li data-continued="">… <a href="x">link</a><ol start="1"><li>one</li></ol></li></ol>
<ol start="3"><li data-continued=""><ol start="2"><li>two …</li></ol></li></ol>
<ol start="3"><li data-continued=""><ol start="2"><li data-continued="">…</li></ol></li></ol>"
`);
});

test("a book's long sentence keeps its links on every page", () => {
  const contentText = `${words(40)} &lt; ${words(40)}`;
  // Offsets count the text as written: 40 words take 199 characters and the entity with its spaces
  // 6, so the second run begins at 205.
  const linkRanges = [
    { start: 0, end: 4, href: "a" },
    { start: 205, end: 209, href: "b" },
  ];
  const pages = paginateReaderBlocks([block("<h2>…</h2>", { contentText, linkRanges })], narrow(60));
  expect(pages.length).toBeGreaterThan(2);
  expect(
    pages
      .flatMap(htmlOf)
      .join(" ")
      .match(/<a href="\w">\w+<\/a>/g),
  ).toEqual(['<a href="a">abcd</a>', '<a href="b">abcd</a>']);
});

test("a translation comes after all of the text, and is a place of its own", () => {
  const source = block(`<p>${words(20)}</p>`, {
    translationText: ` ${words(20, "汉字，")}\r\n${words(20, "汉字。")}`,
  });
  const pages = paginateReaderBlocks([source], narrow(60));
  const last = pages.at(-1) as ReaderPage;
  const anchor = readerPageAnchor(last);
  expect(anchor).toMatchObject({ kind: "translation", blockId: "s1" });
  // Going from the page to its anchor and back must not end at the same offset in the original
  // text.
  expect(anchor && readerAnchorPage(pages, anchor)).toBe(pages.length - 1);
});

test("a page ends on itself, also with a cut word or a picture", () => {
  // The long word has no space to cut at, and the picture brings a page end without a letter.
  const html = `<p>${"a".repeat(200)}</p><img src="a"><p>after</p>`;
  const pages = paginateReaderBlocks([block(html)], narrow(60));
  expect(pages.length).toBeGreaterThan(3);
  for (const [index, page] of pages.entries())
    expect(readerAnchorPage(pages, readerPageEnds(page)?.last as ReaderAnchor)).toBe(index);
});

test("a passage is found where it begins, whatever its case and spaces", () => {
  const pages = paginateReaderBlocks(
    [block(`<p>${words(40)} The  ferry</p><p>left late. ${words(40)}</p>`)],
    narrow(60),
  );
  const start = pages.findIndex((page) => htmlOf(page)?.join().includes("The ferry"));
  // Page 0 is also the answer for a passage that is not found, so the right answer has to be
  // another page.
  expect(start).toBeGreaterThan(0);
  expect(readerSearchPage(pages, "s1", "the ferry left\nLATE")).toBe(start);
  expect(readerSearchPage(pages, "s1", "never written")).toBe(0);
  // An unknown section gives -1, unlike an unknown passage in a known one.
  expect(readerSearchPage(pages, "s2", "the")).toBe(-1);
});

test("a text whose elements never end is shown without them", () => {
  // Five thousand open elements inside one another are given up, and the pages come from
  // contentText: a blank line parts paragraphs, a single break stays a break, and angle brackets
  // are escaped.
  const source = `<div><b>one</b>${"<blockquote><p>two<font>".repeat(5_000)}`;
  const pages = paginateReaderBlocks([block(source, { contentText: "one\n\ntwo\n<three>" })], narrow(60));
  expect(pages.flatMap(htmlOf)).toEqual(["<p>one</p>", "<p>two<br>&lt;three&gt;</p>"]);
});

// Everything that a text from the wild brings, and long enough for several pages.
const wild = `
  loose text<br class="x">after a break<!-- <p>a note</p> -->
  <h1>A heading</h1><div><p>In a <em>division</em>, ${words(90, "word,")}</p>tail</div>
  <ol start="3"><li>first ${words(60)}<ul><li>inner</li></ul></li><li>second</li></ol>
  <table><caption>Fares</caption><tr><td>Adult<td>12</table>
  <table><thead><tr><th>Name</th><th>Age</th></tr></thead><tr><td>Ann</td><td>31</td></tr></table>
  <pre>let a = 1;
    a++;</pre><blockquote><p>Quoted ${words(80)}</p><p>twice</p></blockquote><p>never closed &lt;b&gt;
  <script>alert("<p>")</script><p>汉字${"很长的中文段落。".repeat(60)}`;

test.each([
  [17, 1],
  [20, 1],
  [23, 1],
  [20, 1.3],
  [23, 2],
])("at size %d × %d no line is lost", (fontSize, fontScale) => {
  const box = { fontSize, fontScale, lineHeight: fontSize * 1.85, width: 346, height: 560 };
  const pages = paginateReaderBlocks([block(wild)], calculateReaderPageLayout(box));
  // The pieces are read back with the same function as the source, so both sides treat tags,
  // comments and entities alike.
  const drawn = pages.flatMap(htmlOf).map((html) => readHtmlText(html ?? "").text);
  // One comparison of the whole text finds lines that are lost, repeated or out of order.
  expect(squeezed(drawn.join(""))).toBe(squeezed(readHtmlText(wild).text));
});
