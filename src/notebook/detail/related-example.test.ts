/*
 * Checks where an example's original opens: in an app screen, on a web page, or nowhere. Each case
 * goes through the real schema first, so parsing is covered together with the choice of target.
 */
import { originalOf, relatedExampleSchema, webOriginal } from "./related-example";

/**
 * The given fields are spread last, so a case can add to the base example or override it.
 */
const example = (fields: object) =>
  relatedExampleSchema.parse({ id: "exa", sentence: "The {{harbour}} is pink.", ...fields });

// The first row also carries a documentId, to show that the episode wins, and its start of 0 must
// survive as "0". The second expects the braces around the word to be gone from sourceText.
test.each([
  ["a line of an episode", { episodeId: "epi", startTime: 0, documentId: "doc" }, { id: "epi", t: "0" }],
  [
    "a sentence of a text, found by its words",
    { documentId: "doc", documentSectionId: "sec", documentFormat: "md" },
    { id: "doc", sectionId: "sec", sourceText: "The harbour is pink." },
  ],
])("%s opens in the app", (_, fields, params) => {
  expect(originalOf(example(fields))).toEqual({ href: expect.objectContaining({ params }) });
});

// A PDF is not opened in the app: without a webUrl there is no target, with one the page is used.
// Another URL scheme has to throw.
test("a page opens outside of the app, and only a page does", () => {
  const saved = { documentId: "doc", documentFormat: "pdf" };
  expect(originalOf(example(saved))).toBeUndefined();
  expect(originalOf(example({ ...saved, webUrl: "https://a.test/" }))).toEqual({ webUrl: "https://a.test/" });
  expect(() => webOriginal("javascript:alert(1)", example({}))).toThrow("Unsupported page URL");
});
