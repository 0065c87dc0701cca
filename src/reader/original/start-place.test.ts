/*
 * Checks the order in which a book's opening place is chosen: a link's locator or chapter index
 * first, then the resume place, then null for the beginning. Each row holds a request, a resume
 * place and the expected part of the result.
 */
import type { OriginalEbookManifest } from "../records/original-book";
import { originalStartPlace } from "./start-place";

const release = "a".repeat(64);
/**
 * Index 1 finds the base /6/4, hence /6/4!/4 in the chapter row, while "2.5" is no index of the
 * array.
 */
const manifest = {
  contentChecksum: release,
  chapters: ["epubcfi(/6/2)", "epubcfi(/6/4)"].map((cfiBase, spineIndex) => ({ cfiBase, spineIndex })),
} as OriginalEbookManifest;
const at = (cfi: string, contentChecksum = release) => ({ kind: "epub" as const, contentChecksum, cfi });
const place = at("epubcfi(/6/4!/4/2)");
const older = at("epubcfi(/6/4!/4/2)", "b".repeat(64));

test.each([
  ["where the reader stopped", {}, place, { locator: place }],
  ["at the beginning of a book that was replaced", {}, older, { locator: null }],
  ["at the beginning after a place that leads nowhere", {}, at("epubcfi(/6/80!/4)"), { locator: null }],
  ["at a place from a link", { ebookLocator: JSON.stringify(place) }, null, { locator: place }],
  ["at a chapter", { sectionIndex: "1" }, null, { locator: at("epubcfi(/6/4!/4)") }],
  [
    "not at a place of another version",
    { ebookLocator: JSON.stringify(older) },
    place,
    { problem: "阅读位置与原书版本不一致" },
  ],
  ["not at what is no place", { ebookLocator: "{" }, place, { problem: "阅读位置无效" }],
  ["not at a chapter that it lacks", { sectionIndex: "2.5" }, place, { problem: "书籍章节无效" }],
])("a book opens %s", (_, requested, resume, expected) => {
  // Further keys are ignored, so a problem matches without its detail.
  expect(originalStartPlace(requested, manifest, resume)).toMatchObject(expected);
});
