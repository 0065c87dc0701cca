import { inSense } from "@/i18n/fill-copy";
import type { SearchType } from "./search-params";

export const searchTypeLabels: Record<SearchType, string> = {
  all: "全部",
  video: inSense("视频{list}"),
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
