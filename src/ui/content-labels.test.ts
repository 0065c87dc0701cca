import { contentMetadataParts, splitAtLevel } from "./content-labels";

const video = { kind: "video", category: "video" } as const;

test.each([
  [{ ...video, subtitle: " Episode 3 ", meta: "视频 · B1 · 12 min", level: "B1" }, ["12 min", "Episode 3"]],
  [{ ...video, subtitle: "BBC", meta: "视频 · 12 min · BBC" }, ["12 min", "BBC"]],
  // Levels outside of the scale are text like any other.
  [{ ...video, meta: "视频 · Native" }, ["Native"]],
  // The type word is left out only where the icon says it.
  [{ ...video, meta: "12 min · 视频" }, ["12 min", "视频"]],
  [{ kind: "reading", category: "reading", meta: "文档" }, []],
  [{ kind: "audio", category: "book", meta: "有声书 · 书籍" }, ["书籍"]],
] as const)("%j says %j", (item, parts) => {
  expect(contentMetadataParts(item)).toEqual(parts);
});

test("a metadata line is parted at its level", () => {
  expect(splitAtLevel("视频 · B1 · 12 min", "B1")).toEqual({ before: ["视频"], after: ["12 min"] });
  expect(splitAtLevel("视频 · 12 min", "B1")).toEqual({ before: ["视频", "12 min"], after: [] });
  expect(splitAtLevel("", "B1")).toEqual({ before: [], after: [] });
});
