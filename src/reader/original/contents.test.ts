/*
 * Checks how a table of contents is built, with and without entries of the book's own, and which
 * entry a chapter falls under.
 */
import { contentsOf, currentEntry } from "./contents";

const chapter = (spineHref: string, spineIndex: number) => ({
  spineIndex,
  spineHref,
  cfiBase: `epubcfi(/6/${2 * spineIndex + 2})`,
  cues: { objectKey: "", checksum: "", url: "" },
});
const files = ["cover.xhtml", "100% wool.xhtml", "2.xhtml", "3.xhtml"];

test("a book without a table of contents lists its chapters, whatever their files are called", () => {
  const contents = contentsOf({ chapters: files.map(chapter) }, (number) => `Chapter ${number}`);
  expect(contents.map(({ chapter }) => chapter)).toEqual([0, 1, 2, 3]);
  expect(contents[1]).toMatchObject({ title: "Chapter 2", href: "100%25%20wool.xhtml", disabled: false });
});

test.each([
  [0, -1],
  [1, 1],
  // Its own entries are places within it.
  [2, 2],
  // Goes on with what began before it.
  [3, 2],
  [undefined, -1],
])("chapter %s is at entry %i", (index, entry) => {
  // A null href leads to no chapter, so the starts are none, 1, 2 and 2; chapter 3 takes the
  // latest start, 2, and the first entry that has it, at index 2.
  const hrefs = [null, "100%25%20wool.xhtml", "2.xhtml#a", "2.xhtml#b"];
  const entries = hrefs.map((href) => ({ label: "x", depth: 0, href }));
  const contents = contentsOf({ toc: { source: "nav", entries }, chapters: files.map(chapter) }, String);
  expect(currentEntry(contents, index)).toBe(entry);
});
