/*
 * Lays out small chapters with the real block and page code and compares the locator of each page
 * with the expected one. The fake `ebookLocatorAt` joins key and offset with a colon, while a
 * cue's own locator is the bare key, so the result shows which way a locator was found.
 */
import { paginateReaderBlocks } from "../pages/pagination";
import { createReaderBlocks } from "../pages/reader-blocks";
import { ebookPageLocator } from "./ebook-place";

const contentChecksum = "a".repeat(64);
const at = (cfi: string) => ({ kind: "epub" as const, contentChecksum, cfi });
const cue = (key: string) => ({
  key,
  kind: "paragraph",
  text: key,
  links: [],
  translation: null,
  locator: at(key),
});
const picture = (afterCueIndex: number) => ({ afterCueIndex, at: 0, uri: "picture.png" });
const long =
  "a sentence that nobody would write, and that nobody could read on one page of such a small phone";

// The second page of the long sentence begins with "of such a small phone", whose first character
// has offset 75. The picture after cue 1 stands on a page without text, so it gets "two" with no
// offset. Without any cue, the locator is built from the chapter's base.
test.each([
  ["its first sentence", [cue("one"), cue("two")], [], ["one:0"]],
  ["the character that it begins with, in a long sentence", [cue(long)], [], [`${long}:0`, `${long}:75`]],
  ["the sentence before a picture", [cue("one"), cue("two")], [picture(1)], ["one:0", "two"]],
  ["the chapter, where it has pictures alone", [], [picture(-1)], ["epubcfi(/6/4!/4)"]],
])("the place of a page is %s", (_, ebookCues, ebookImages, expected) => {
  const chapter = { id: "a", title: "", contentHtml: "", contentText: "", cues: [], translationText: null };
  const sections = [{ ...chapter, ebookCfiBase: "epubcfi(/6/4)", ebookCues, ebookImages }];
  const pages = paginateReaderBlocks(createReaderBlocks(sections), {
    lineCapacity: 12,
    capacity: 40,
    lineHeight: 37,
  });
  const ebookLocatorAt = (key: string, offset: number) => at(`${key}:${offset}`);
  const data = { sections, ebookChapterIndex: 0, ebookContentChecksum: contentChecksum, ebookLocatorAt };
  expect(pages.map((page) => ebookPageLocator(data, page)?.cfi)).toEqual(expected);
});
