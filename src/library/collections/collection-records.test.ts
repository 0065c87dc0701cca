import { localizeMobileCopy } from "@/i18n/localizer";
import { readPage, withCollectionSummary } from "./collection-records";
import { itemProgressText } from "./item-progress";

const episodes = (...levels: string[]) => levels.map((level) => ({ name: "A", level }));

test.each([
  [{}, { levelRange: null, itemCount: undefined }],
  [{ episodes: episodes("B2", "A2", "B2") }, { levelRange: "A2–B2", itemCount: 3 }],
  [
    { episodes: episodes("C1"), itemCount: 40 },
    { levelRange: "C1", itemCount: 40 },
  ],
  [
    { access: "private", isDefault: true, title: "x" },
    { mine: true, title: "默认合集", untitled: true },
  ],
])("the collection %j sums up as %j", (record, summary) => {
  expect(withCollectionSummary({ id: "col_1", title: "A", ...record })).toMatchObject(summary);
});

test("a bad row is left out, and what is no page is an error", () => {
  expect(readPage({ total: 2, list: [null, { id: 1 }] }, ({ id }) => id)).toEqual({ total: 2, list: [1] });
  expect(() => readPage("<html>", () => 1)).toThrow();
});

test.each([
  [null, false, "尚未开始"],
  [{ progressPercent: 3, positionMs: 0 }, false, "尚未开始"],
  [{ progressPercent: 3, positionMs: 64_800 }, false, "已播放至 1:05"],
  [{ progressPercent: 12.5, positionMs: 0 }, true, "已阅读 12.5%"],
  [{ progressPercent: 100, positionMs: 0 }, true, "已完成"],
])("progress %j (document: %s) reads %s", (progress, document, text) => {
  expect(localizeMobileCopy(itemProgressText(progress, document), "zh-CN")).toBe(text);
});
