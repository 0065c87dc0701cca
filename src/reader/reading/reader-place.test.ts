/*
 * Saves places with documentPlace and looks them up again with savedPage and earlySavedPage, on
 * pages cut from one long text. That text stands for section "b", the second of five. A place
 * travels as a percentage and a character offset, so it can be looked up among pages cut with
 * another capacity.
 */
import { paginateReaderBlocks } from "../pages/pagination";
import { documentPlace, earlySavedPage, savedPage } from "./reader-place";

const text = Array.from(
  { length: 60 },
  (_, index) => `<p>Paragraph ${index} ${"goes on ".repeat(12)}</p>`,
).join("");
const cut = (sectionId: string, capacity: number) => {
  const none = { title: null, contentText: "", cues: [], translationText: null };
  const block = { ...none, id: sectionId, sectionId, sectionIndex: 1, contentHtml: text };
  return paginateReaderBlocks([block], { lineCapacity: 20, capacity, lineHeight: 31 });
};
/**
 * earlySavedPage measures an offset against the contentText of the open section, so this holds the
 * real text, about 6,500 characters, while the HTML that is cut into pages comes from `cut`.
 */
const data = {
  documentId: "doc",
  isBook: false,
  documentSectionIndex: 1,
  sections: ["a", "b", "c", "d", "e"].map((id) => ({
    id,
    title: id,
    contentHtml: "",
    contentText: text.replace(/<[^>]+>/g, ""),
    cues: [],
    translationText: null,
  })),
};
/**
 * The lookups compare the offset with null alone, so undefined has to become null here.
 */
const saved = (percent: number, offset: number | undefined) => ({
  ...data,
  progressPercent: percent,
  resumeSectionId: "b",
  resumeSectionOffset: offset ?? null,
});

// Page index 2 of 4 in the second of five sections gives (1 + 3/4) / 5 = 0.35. Without a section
// index the pages alone count: 4/4.
test("the percentage counts sections and pages", () => {
  const pages = cut("b", 300).slice(0, 4);
  expect(documentPlace(data, pages, 2, undefined)).toMatchObject({ percent: 35, sectionId: "b" });
  const whole = { ...data, documentSectionIndex: undefined };
  expect(documentPlace(whole, pages, 3, undefined).percent).toBe(100);
});

test("a saved place is found again on every device, whatever its pages hold", () => {
  const devices = [150, 300, 1_400].map((capacity) => cut("b", capacity));
  for (const pages of devices) {
    for (const index of pages.keys()) {
      const { percent, sectionOffset = 0 } = documentPlace(data, pages, index, undefined);
      for (const there of devices) {
        const startOf = (page: number) => documentPlace(data, there, page, undefined).sectionOffset ?? 0;
        const found = savedPage(saved(percent, sectionOffset), there);
        // The page there begins with the same text, or holds it.
        expect(startOf(found)).toBeLessThanOrEqual(sectionOffset);
        // Past the last page documentPlace gives no offset, which startOf turns into 0, so the
        // last page has no upper bound to check.
        if (there[found + 1]) expect(startOf(found + 1)).toBeGreaterThan(sectionOffset);
      }
    }
  }
});

// A page is certain only once a later one begins past the saved offset. The last of the first
// pages has no such successor, hence -1 from there on.
test("a saved place is found among the first pages of a text as among all", () => {
  const pages = cut("b", 300);
  const first = pages.slice(0, pages.length / 2);
  for (const index of pages.keys()) {
    const { percent, sectionOffset } = documentPlace(data, pages, index, undefined);
    const place = saved(percent, sectionOffset);
    expect(earlySavedPage(place, first)).toBe(index < first.length - 1 ? savedPage(place, pages) : -1);
  }
});

// Offset 3 lies too far from a percentage near the end to be believed. One percent of five
// sections is a twentieth of this one, so the page found may be slightly off.
test("an offset that is missing, or that another app counts differently, gives way to the percentage", () => {
  const pages = cut("b", 300);
  const index = pages.length - 2;
  const { percent } = documentPlace(data, pages, index, undefined);
  for (const offset of [3, undefined])
    expect(Math.abs(savedPage(saved(percent, offset), pages) - index)).toBeLessThanOrEqual(2);
});
