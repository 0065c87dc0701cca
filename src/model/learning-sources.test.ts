/*
 * Pins down how the source of a saved word or sentence becomes the nested objects of a request.
 * One complete sentence position and two locators serve as fixtures, and the tests spread them
 * into variants that differ in a field or two. Word sources go through all four forms at once,
 * while the sentence and PDF builders are also called directly.
 */
import {
  type LearningSource,
  pdfSourceInput,
  sentenceDocumentSourceInput,
  wordSourceInput,
} from "./learning-sources";

const sentence: LearningSource = {
  documentId: "d",
  documentSectionId: "s",
  documentBlockId: "b",
  documentCueKey: "k",
  documentCueSetChecksum: "c",
  documentStartOffset: 0,
  documentEndOffset: 9,
};
const ebookLocator = { kind: "epub" as const, contentChecksum: "a".repeat(64), cfi: "epubcfi(/6/2)" };
/**
 * The rectangle ends at 0.5 + 0.5000005 = 1.0000005, inside the tolerated 1.000001, and the padded
 * quote must come back trimmed.
 */
const pdfLocator = {
  checksum: "c",
  pageNumber: 1,
  quote: " Two piers ",
  prefix: null,
  suffix: null,
  rects: [{ x: 0.5, y: 0, width: 0.5000005, height: 0.1 }],
};

test("a position travels in exactly one form", () => {
  // The round trip through JSON drops forms that are undefined, as happens when a body is
  // serialised.
  const forms = (source: LearningSource) => JSON.parse(JSON.stringify(wordSourceInput(source)));
  expect(forms({})).toEqual({});
  // A null name goes, but a start time of 0 is a real position and stays.
  expect(forms({ episodeId: "e", episodeName: null, episodeStartTime: 0 })).toEqual({
    episodeSource: { episodeId: "e", episodeStartTime: 0 },
  });
  expect(forms(sentence)).toEqual({ documentSource: { documentId: "d", documentSectionId: "s" } });
  expect(forms({ ...sentence, ebookLocator })).toEqual({ ebookSource: { documentId: "d", ebookLocator } });
  expect(forms({ ...sentence, pdfLocator })).toEqual({
    pdfSource: { documentId: "d", pdfLocator: { ...pdfLocator, quote: "Two piers" } },
  });
});

test("a sentence needs its whole position, in which 0 counts", () => {
  expect(sentenceDocumentSourceInput(sentence)).toEqual({
    documentId: "d",
    documentSectionId: "s",
    blockId: "b",
    cueKey: "k",
    cueSetChecksum: "c",
    startOffset: 0,
    endOffset: 9,
  });
  // Takes away one field at a time, so a newly required field is covered once the fixture has it.
  for (const field of Object.keys(sentence))
    expect(sentenceDocumentSourceInput({ ...sentence, [field]: null })).toBeUndefined();
  expect(sentenceDocumentSourceInput({ ...sentence, documentCueSetChecksum: "" })).toBeUndefined();
  expect(sentenceDocumentSourceInput({ ...sentence, ebookLocator })).toBeUndefined();
});

test("a passage beyond its page is refused", () => {
  // 0.5 + 0.501 = 1.001, past the tolerance of 1.000001.
  const rects = [{ x: 0.5, y: 0, width: 0.501, height: 0.1 }];
  expect(() => pdfSourceInput({ documentId: "d", pdfLocator: { ...pdfLocator, rects } })).toThrow(
    "Beyond the page",
  );
});
