import type { MobileContentItem } from "@/model/content-item";
import { catalogueFilterFromParam, effectiveFilter, libraryItems } from "./library-filters";

test.each([
  ["book", "book"],
  ["music", "music"],
  ["continue", undefined],
  ["favorites", undefined],
  ["toString", undefined],
  [["book", "video"], undefined],
  [undefined, undefined],
])("the address's filter %j counts as %j", (parameter, filter) => {
  expect(catalogueFilterFromParam(parameter)).toBe(filter);
});

test("a pick holds until the address brings another filter", () => {
  expect(effectiveFilter(undefined, undefined)).toBe("all");
  const pick = { filter: "video", base: "book" };
  expect(effectiveFilter(pick, "book")).toBe("video");
  expect(effectiveFilter(pick, "reading")).toBe("reading");
});

test("an item that the server moved to a later page keeps its first place", () => {
  const item = (id: string, category = "video") => ({ id, category }) as MobileContentItem;
  const pages = [{ items: [item("a"), item("b", "book")] }, { items: [item("a"), item("c")] }];
  expect(libraryItems(pages).map(({ id }) => id)).toEqual(["a", "b", "c"]);
  expect(libraryItems(pages, "video").map(({ id }) => id)).toEqual(["a", "c"]);
});
