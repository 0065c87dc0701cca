import { paginateReaderBlocks } from "../pages/pagination";
import { createReaderBlocks } from "../pages/reader-blocks";
import { ebookPageLocator } from "./ebook-place";

const contentChecksum = "a".repeat(64);
const at = (cfi: string) => ({ kind: "epub" as const, contentChecksum, cfi });
const cue = (key: string) => ({
  ...{ key, kind: "paragraph", text: key, links: [], translation: null },
  locator: at(`epubcfi(/6/4!/4/2[${key}])`),
});
const picture = (afterCueIndex: number) => ({ afterCueIndex, uri: "picture.png" });

test.each([
  ["its first sentence", [cue("one"), cue("two")], [], ["epubcfi(/6/4!/4/2[one])"]],
  [
    "the sentence before a picture",
    [cue("one"), cue("two")],
    [picture(1)],
    ["epubcfi(/6/4!/4/2[one])", "epubcfi(/6/4!/4/2[two])"],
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
