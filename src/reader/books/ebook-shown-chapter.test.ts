/*
 * Checks how a chapter is put together for the reader, from markup to shown sentences, listings
 * and positions. A helper runs a small body through cue generation and source reading and passes
 * the result to shownEbookChapter. The first test then compares the listings and leads positions
 * to locators and back, while the second calls firstHeading with hand-made cues.
 */
import { readEbookChapterSource } from "./ebook-chapter-source";
import { generateEbookCues } from "./ebook-cues";
import { mapEbookListings } from "./ebook-listings";
import { firstHeading, shownEbookChapter } from "./ebook-shown-chapter";
import { readEbookSource } from "./ebook-source";

/**
 * Cues and chapter source come from the same markup, so their places agree; pictures, words, links
 * and translations stay empty.
 */
async function chapterOf(body: string) {
  const xhtml = `<html xmlns="http://www.w3.org/1999/xhtml"><head><title>A</title></head><body>${body}</body></html>`;
  const cfiBase = "epubcfi(/6/2)";
  const place = { contentChecksum: "a".repeat(64), spineIndex: 0, spineHref: "a.xhtml" };
  const cues = await generateEbookCues({ ...place, source: readEbookSource(xhtml), base: cfiBase });
  const chapter = { schemaVersion: 1 as const, ...place, cfiBase, cues, xhtml };
  const source = readEbookChapterSource(chapter);
  const none = { images: [], words: [], links: { anchors: new Map(), links: [] }, translations: new Map() };
  const loaded = { ...none, chapter, source, listings: mapEbookListings(source) };
  return shownEbookChapter(loaded, { chapters: [place] } as never);
}

test("what holds no sentence is shown between those that it stands between, and is a place of its own", async () => {
  const { shown, placeAt, locatorAt } = await chapterOf(`<h2><code>ls</code></h2><p>Lists files.</p>
<pre><b>$</b> <i>ls</i>
  a  b</pre><dl><dt><code>-a</code> <code>--all</code></dt><dd>Hidden <code>.</code>files, too.</dd></dl>
<p><math><mi>a</mi><annotation>\\alpha</annotation></math></p><script>no()</script><p>終わり。本当に。</p>`);
  // The first number is the index of the sentence that the listing follows, with -1 for one before
  // the first sentence.
  expect(
    shown.listings.map(({ afterCueIndex, tag, isCode, text }) => [afterCueIndex, tag, isCode, text]),
  ).toEqual([
    [-1, "h2", true, "ls"],
    [0, "pre", true, "$ ls\n  a  b"],
    [0, "p", true, "-a --all"],
    [1, "p", false, "a"],
  ]);
  // Each character that is not whitespace must survive the way to a CFI and back with the same key
  // and offset.
  for (const { key, text } of [...shown.listings, ...shown.cues]) {
    for (let offset = 0; offset < text.length; offset++) {
      if (/\s/.test(text.charAt(offset))) continue;
      expect(placeAt(locatorAt(key, offset)?.cfi ?? "")).toEqual({ key, offset });
    }
  }
});

test("a chapter is named by its whole first heading", () => {
  const cue = (text: string, containerCfi: string, kind: "heading" | "paragraph" = "heading") => ({
    text,
    containerCfi,
    kind,
  });
  // "3." and "Binary stars" share container "b" and are joined, while "3.1" in "c" is left out.
  const numbered = [cue("3.", "b"), cue("Binary stars", "b"), cue("3.1", "c")];
  expect(firstHeading([cue("iii", "a", "paragraph"), ...numbered])).toBe("3. Binary stars");
  expect(firstHeading([])).toBeUndefined();
});
