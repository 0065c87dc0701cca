import { paginateReaderBlocks } from "../pages/pagination";
import { createReaderBlocks } from "../pages/reader-blocks";
import { ebookPageLocator } from "./ebook-place";

const contentChecksum = "a".repeat(64);
const at = (cfi: string) => ({ kind: "epub" as const, contentChecksum, cfi });
const cue = (key: string) => ({
  ...{ key, kind: "paragraph", text: key, translation: null },
  links: Array.from(key.matchAll(/\w+/g), ({ 0: word, index }) => ({
    ...{ start: index, end: index + word.length },
    href: `brimvex-ebook-word:${word}:epubcfi(%2F6%2F4!%2F4%2F2%2F1%3A${index})`,
  })),
  locator: at(`epubcfi(/6/4!/4/2[${key}])`),
});
const long =
  "a sentence that nobody would write, and that nobody could read on one page alone of such a small phone";
const picture = (afterCueIndex: number) => ({ afterCueIndex, uri: "picture.png" });

test.each([
  ["its first sentence", [cue("one"), cue("two")], [], ["epubcfi(/6/4!/4/2[one])"]],
  [
    "the sentence before a picture",
    [cue("one"), cue("two")],
    [picture(1)],
    ["epubcfi(/6/4!/4/2[one])", "epubcfi(/6/4!/4/2[two])"],
  ],
  [
    "the word that it begins with, within a long sentence",
    [cue(long)],
    [],
    [`epubcfi(/6/4!/4/2[${long}])`, `epubcfi(/6/4!/4/2/1:${long.indexOf("alone")})`],
  ],
  ["the chapter, where it has pictures alone", [], [picture(-1)], ["epubcfi(/6/4!/4)"]],
])("the place of a page is %s", (_, ebookCues, ebookImages, expected) => {
  const chapter = {
    id: "epub:0",
    title: "",
    contentHtml: "",
    contentText: "",
    cues: [],
    translationText: null,
  };
  const sections = [{ ...chapter, ebookCfiBase: "epubcfi(/6/4)", ebookCues, ebookImages }];
  const pages = paginateReaderBlocks(createReaderBlocks(sections), {
    ...{ lineCapacity: 12, capacity: 40, lineHeight: 37 },
  });
  const data = { sections, ebookChapterIndex: 0, ebookContentChecksum: contentChecksum };
  expect(pages.map((page) => ebookPageLocator(data, page)?.cfi)).toEqual(expected);
});
