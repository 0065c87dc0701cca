import type { SearchType } from "./search-params";

export const searchTypeLabels: Record<SearchType, string> = {
  all: "全部",
  video: "视频",
  audio: "播客",
  book: "书籍",
  document: "文档",
  collection: "合集",
};

/** The tabs of a search. Collections are found on the learner's own shelf only. */
export const searchTypeOptions = (personal: boolean) =>
  Object.entries(searchTypeLabels)
    .filter(([value]) => personal || value !== "collection")
    .map(([value, label]) => ({ value, label }));
