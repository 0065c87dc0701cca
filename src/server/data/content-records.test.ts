/*
 * Feeds the mappers records that are whole, odd or empty, and checks that each gives something a
 * screen can show or leaves the entry out. The first cases go straight to the content item
 * mappers, on which the history and collection mappers build. The later ones cover what is added
 * on top: summaries of progress, processing states, and defaults for uploads and collections.
 */
import { mapContentItem, mapContentList } from "@/model/content-item";
import {
  mapHistoryItem,
  mapManagedContent,
  mapMobileCollection,
  playedSummary,
  readSummary,
  sectionsSummary,
} from "./content-records";

// Durations are in seconds and the line shows minutes: 600 becomes 10 min, 20 still shows as 1
// min, and 0 shows none. The last row has no usable type, so the fallback kind "audio" decides.
test.each([
  [
    "a video",
    { type: "video", level: "B1", duration: 600, artist: "Ada" },
    "video",
    "video",
    "视频 · B1 · 10 min · Ada",
  ],
  ["an audiobook", { type: "book", duration: 20 }, "audio", "book", "有声书 · 1 min"],
  ["an e-book", { type: "book", format: "epub", duration: 0 }, "reading", "book", "书籍"],
  ["a document by its format", { type: "article", format: "md" }, "reading", "reading", "文档"],
  ["a record that says nothing", { type: 7, format: "exe", level: null }, "audio", "podcast", "音频"],
])("%s gets its kind, category and line", (_, record, kind, category, meta) => {
  expect(mapContentItem({ title: "T", ...record }, "audio")).toMatchObject({ kind, category, meta });
});

// The blank title gives way to the name, which also serves as the id. The percent is text and the
// time is 0, so neither leaves a trace in the result.
test("an entry without a title is left out, wrong fields read as absent", () => {
  const odd = {
    name: "Island bus",
    title: "  ",
    cover: 5,
    coverUrl: "/bus.png",
    subtitle: " ",
    level: "B9",
    tags: ["travel", 3, null],
    isFavorited: "yes",
    progress: { percent: "12" },
    historyAt: 0,
  };
  expect(mapContentList({ list: [null, {}, "text", { title: "" }, odd] }, "video")).toEqual([
    {
      id: "Island bus",
      title: "Island bus",
      kind: "video",
      category: "video",
      image: "/bus.png",
      meta: "视频 · B9",
      tags: ["travel"],
      isFavorited: false,
      canFavorite: true,
    },
  ]);
  expect([undefined, null, {}, { list: "none" }].flatMap((reply) => mapContentList(reply, "video"))).toEqual(
    [],
  );
});

/**
 * Progress lies beside the episode, not inside it, and uses progressPercent where documents use
 * percent.
 */
const episode = (type: string, progress?: object) => ({
  kind: "episode",
  episode: { id: "e", title: "E", type },
  progress,
});
const document = (fields: object, percent?: number) => ({
  kind: "document",
  document: { id: "d", title: "D", author: "Ada Lovelace", ...fields },
  progress: { percent },
});

// Only videos get a played summary. For documents a percent above 0 wins over the number of
// sections, so 12.5 hides the 12 sections and 0 shows them.
test.each([
  ["a video past its end", episode("video", { progressPercent: 130 }), playedSummary(100)],
  ["a video without a place", episode("video"), playedSummary(0)],
  ["a podcast", episode("audio", { progressPercent: 40 }), undefined],
  ["a book in reading", document({ type: "book", sectionCount: 12 }, 12.5), readSummary(12.5)],
  ["a page not begun", document({ type: "web_page", sectionCount: 12 }, 0), sectionsSummary(12)],
  ["a document without sections", document({}), undefined],
])("the history sums up %s", (_, entry, summary) => {
  expect(mapHistoryItem(entry)?.historySummary).toBe(summary);
});

test("a document in the history names its author, or else its type, once", () => {
  expect(mapHistoryItem(document({}))).toMatchObject({ subtitle: "Ada Lovelace", meta: "文档" });
  // A blank author counts as absent, so the type's label takes the subtitle.
  expect(mapHistoryItem(document({ type: "web_page", author: " " }))).toMatchObject({
    subtitle: "网页",
    meta: "文档",
  });
});

test("history leaves out what has no title", () => {
  // The null and the empty record have no kind and reach the last return of the mapper, while the
  // other two fail inside their own branch.
  expect([null, {}, { kind: "episode" }, { kind: "document", document: 4 }].map(mapHistoryItem)).toEqual(
    Array(4).fill(undefined),
  );
});

const workflow = (status: string, percent?: unknown) => ({
  processingWorkflow: { status, progress: { percent } },
});

// 250 is capped at 100, and "80" is text, not a number, so it reads as 0. A workflow that partly
// failed counts as over; after it only an episode's own status can still report a failure, which
// is why the same record gives nothing as a document.
test.each([
  ["episode", workflow("queued", 250), { status: "queued", percent: 100 }],
  ["document", workflow("failed", "80"), { status: "failed", percent: 0 }],
  ["document", { ...workflow("partial_failed"), status: "failed" }, undefined],
  ["episode", { ...workflow("partial_failed"), status: "failed" }, { status: "failed", percent: 0 }],
  ["episode", { ...workflow("succeeded", 100), status: "ready" }, undefined],
] as const)("an own %s with %j is processing: %j", (kind, record, processing) => {
  expect(mapManagedContent(record, kind).processing).toEqual(processing);
});

test("an own record of any shape can be listed and edited", () => {
  expect(mapManagedContent(undefined, "episode")).toMatchObject({
    id: "episode-content",
    title: "未命名媒体",
    category: "podcast",
    language: "english",
    collectionIds: [],
  });
  const document = {
    name: "Notes",
    type: "book",
    format: " epub ",
    artist: "Ada",
    cover: "/a.png",
    level: "C3",
    collections: [{ id: "c1" }, { id: " " }, null, "c2"],
  };
  // The id is built from the kind and the name, the format loses its spaces, and C3 is no known
  // level. Of the four collections only the first is a record with a usable id.
  expect(mapManagedContent(document, "document")).toMatchObject({
    id: "document-Notes",
    category: "book",
    format: "epub",
    mediaType: null,
    author: "Ada",
    coverUrl: "/a.png",
    level: null,
    collectionIds: ["c1"],
  });
});

test("a collection of any shape is complete, and its type decides what its entries are", () => {
  // An unknown type falls back to video and an unknown language to English. The collection is
  // public, yet its owner type alone makes it the learner's.
  expect(
    mapMobileCollection({ type: "playlist", language: "latin", access: "public", ownerType: "user" }),
  ).toEqual({
    id: "",
    title: "未命名合集",
    untitled: true,
    subtitle: "",
    description: "",
    cover: "",
    type: "video",
    language: "english",
    tags: [],
    mine: true,
    isFavorited: false,
    canFavorite: true,
    episodes: [],
  });
  // The empty entry has no title and is dropped, so each list holds one kind.
  const kinds = ["document", "book", "audio", "video"].map((type) =>
    mapMobileCollection({ type, episodes: [{ title: "E" }, {}] }).episodes.map(({ kind }) => kind),
  );
  expect(kinds).toEqual([["reading"], ["audio"], ["audio"], ["video"]]);
});
