/*
 * Checks which place and excerpt the assistant is given, with a page alone, with a held passage
 * and with neither. The blocks and pages are made from the same two small sections, so a passage
 * found in the pages can be selected in its block.
 */
import { assistantPosition } from "./assistant-position";
import { paginateReaderBlocks } from "./pages/pagination";
import { createReaderBlocks } from "./pages/reader-blocks";
import { editSelection, selectPassage } from "./reader-selection";

/**
 * The excerpts come from the HTML, so `contentText` can stay empty; `pageStart` is what returns as
 * the page number.
 */
const section = (id: string, contentHtml: string, pageStart: number) => ({
  id,
  title: id,
  contentHtml,
  contentText: "",
  cues: [],
  translationText: null,
  pageStart,
});

test("a question belongs to the first passage of the page, or to the one that the learner holds", () => {
  const sections = [
    section("a", "<h1>The bus</h1><p>It is late.</p><p>Nobody minds.</p>", 3),
    section("b", "<p>It comes.</p>", 9),
  ];
  const data = { sections, ebookContentChecksum: null };
  const blocks = createReaderBlocks(sections);
  const pages = paginateReaderBlocks(blocks, { lineCapacity: 40, capacity: 400, lineHeight: 20 });
  const [page] = pages;
  // The heading "The bus" comes first on the page but is passed over for the paragraph after it.
  expect(assistantPosition(data, page, undefined)).toMatchObject({
    sectionIndex: 0,
    pageNumber: 3,
    excerpt: "It is late.",
  });

  const [, held] = blocks;
  const passage = pages.flatMap(({ fragments }) => fragments).find(({ text }) => text === "It comes.");
  if (!held || !passage) throw new Error("The second section is missing");
  // The page handed in is still the first one, yet the result is page 9 and not 3: the selection's
  // place wins.
  expect(assistantPosition(data, page, selectPassage("doc", held, passage, 0))).toMatchObject({
    sectionIndex: 1,
    pageNumber: 9,
    excerpt: "It comes.",
  });
  expect(assistantPosition(data, undefined, undefined)).toBeUndefined();

  // A book's passage stays where it is when its text is changed and the pages are turned.
  const ebookLocator = { kind: "epub" as const, contentChecksum: "c", cfi: "epubcfi(/6/4!/4/2)" };
  // The locator is put on a copy of the block only, so it can reach the result through the
  // selection alone. The edit shortens the excerpt to "comes" and leaves the locator as it was.
  const chosen = selectPassage("doc", { ...held, ebookLocator }, passage, 0);
  expect(assistantPosition(data, page, editSelection(chosen, "comes"))).toMatchObject({
    sectionIndex: 1,
    excerpt: "comes",
    ebookLocator,
  });
});
