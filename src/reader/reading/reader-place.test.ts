import { paginateReaderBlocks } from "../pages/pagination";
import { documentPlace, savedPage } from "./reader-place";

const text = Array.from(
  { length: 60 },
  (_, index) => `<p>Paragraph ${index} ${"goes on ".repeat(12)}</p>`,
).join("");
const cut = (sectionId: string, capacity: number) => {
  const none = { title: null, contentText: "", cues: [], translationText: null };
  const block = { ...none, id: sectionId, sectionId, sectionIndex: 1, contentHtml: text };
  return paginateReaderBlocks([block], { lineCapacity: 20, capacity, lineHeight: 31 });
};
const data = {
  documentId: "doc",
  isBook: false,
  documentSectionIndex: 1,
  sections: ["a", "b", "c", "d", "e"].map((id) => ({
    ...{ id, title: id, contentHtml: "", contentText: "", cues: [], translationText: null },
  })),
};
const saved = (percent: number, offset: number | undefined) => ({
  ...data,
  ...{ progressPercent: percent, resumeSectionId: "b", resumeSectionOffset: offset ?? 0 },
});

test("the percentage counts sections and pages", () => {
  const pages = cut("b", 300).slice(0, 4);
  expect(documentPlace(data, pages, 2, undefined)).toMatchObject({ percent: 35, sectionId: "b" });
  const whole = { ...data, documentSectionIndex: undefined };
  expect(documentPlace(whole, pages, 3, undefined).percent).toBe(100);
});

test("a saved place is found again, on this device and on one with other pages", () => {
  const pages = cut("b", 300);
  const other = cut("b", 500);
  for (const index of pages.keys()) {
    const { percent, sectionOffset } = documentPlace(data, pages, index, undefined);
    expect(savedPage(saved(percent, sectionOffset), pages)).toBe(index);
    // The page there begins with the same text, or holds it.
    const there = savedPage(saved(percent, sectionOffset), other);
    const startOf = (page: number) => documentPlace(data, other, page, undefined).sectionOffset ?? 0;
    expect(startOf(there)).toBeLessThanOrEqual(sectionOffset ?? 0);
    if (other[there + 1]) expect(startOf(there + 1)).toBeGreaterThan(sectionOffset ?? 0);
  }
});

test("an offset that another app counts differently gives way to the percentage", () => {
  const pages = cut("b", 300);
  const index = Math.floor(pages.length / 2);
  const { percent } = documentPlace(data, pages, index, undefined);
  expect(Math.abs(savedPage(saved(percent, 3), pages) - index)).toBeLessThanOrEqual(2);
  expect(Math.abs(savedPage(saved(percent, undefined), pages) - index)).toBeLessThanOrEqual(2);
});
