/*
 * Pins how route parameters become a search, above all what unusable values fall back to.
 */
import { parseMaterialSearchParams } from "./search-params";

test.each([
  [{}, { q: "", type: "all", personal: false, tags: [], page: 1 }],
  [{ type: "collection" }, { type: "all" }],
  [{ type: "collection", scope: "personal" }, { type: "collection" }],
  [{ q: ` ${"a".repeat(400)}` }, { q: "a".repeat(300) }],
  [{ q: ["a", "b"] }, { q: "" }],
  [{ tags: "news,nonsense,news,ai", scope: "personal" }, { tags: ["ai", "news"] }],
  [{ tags: "news" }, { tags: [] }],
  [{ type: "video", page: "12" }, { page: 12 }],
  [{ type: "video", page: "5000" }, { page: 1000 }],
  [{ type: "video", page: "-1" }, { page: 1 }],
  [{ type: "video", page: "1.5" }, { page: 1 }],
  [{ page: "12" }, { page: 1 }],
])("%j asks for %j", (params, search) => {
  // Matches only the fields a row names. In the row of 400 letters the leading space is trimmed
  // before the cut, so all 300 remaining characters are letters.
  expect(parseMaterialSearchParams(params)).toMatchObject(search);
});
