import type { MobileHomeData } from "@/server/data/home";

/** The rails of recommended material, in the order of the screen, with the catalogue's filter for all of a kind. */
export const homeRecommendationSections = [
  { key: "video", title: "视频", filter: "video" },
  { key: "podcast", title: "播客", filter: "podcast" },
  { key: "books", title: "书籍", filter: "book" },
  { key: "documents", title: "文档", filter: "reading" },
] as const satisfies readonly {
  key: keyof MobileHomeData["recommendations"];
  title: string;
  filter: string;
}[];
