import type { ContentCategory, MobileContentItem } from "@/model/content-item";
import { flattenMobilePages } from "@/server/cache/paging";

const routeFilters = [
  "all",
  "continue",
  "video",
  "audio",
  "book",
  "podcast",
  "music",
  "reading",
  "favorites",
] as const;

/** The `filter` parameter of an address, which may be missing, repeated or any word. */
export const libraryFilterFromParam = (value: unknown): string | undefined =>
  routeFilters.find((filter) => filter === value);

/** The type filter that the catalogue takes from its address. The learner's own lists have screens of their own. */
export function catalogueFilterFromParam(value: unknown) {
  const filter = libraryFilterFromParam(value);
  return filter === "continue" || filter === "favorites" ? undefined : filter;
}

export const libraryTypeOptions = [
  { value: "all", label: "全部" },
  { value: "video", label: "视频" },
  { value: "podcast", label: "播客" },
  { value: "book", label: "书籍" },
  { value: "reading", label: "文档" },
] as const satisfies readonly { value: ContentCategory | "all"; label: string }[];

export const libraryLevelOptions = [
  { value: "all", label: "全部" },
  { value: "A1-A2", label: "A1-A2" },
  { value: "B1-B2", label: "B1-B2" },
  { value: "C1-C2", label: "C1-C2" },
] as const;
export type LibraryLevel = (typeof libraryLevelOptions)[number]["value"];

/** What the learner picked, and the address's filter at that moment. */
export type FilterPick = { filter: string; base: string | undefined };

/** A pick holds until the address brings another filter. */
export const effectiveFilter = (pick: FilterPick | undefined, base: string | undefined) =>
  pick && pick.base === base ? pick.filter : (base ?? "all");

export type ChosenList = {
  source: "discover" | "history";
  filter: string;
  level: LibraryLevel;
  language: string;
  searchQuery: string;
  tags: readonly string[];
};

/** Names one list of results: the remembered place in a list belongs to it. */
export const libraryListKey = ({ source, filter, level, language, searchQuery, tags }: ChosenList) =>
  JSON.stringify({ source, filter, level, language, searchQuery, tags });

/** The loaded rows of one type, or of all. */
export const libraryItems = (pages: readonly { items: MobileContentItem[] }[] = [], category = "all") =>
  flattenMobilePages(pages).filter((item) => category === "all" || item.category === category);
