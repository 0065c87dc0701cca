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

/** The least that a rail takes with its title. */
const railHeight = 250;

/** How many rails can be seen whole in this height. */
export const wholeRailsInView = (height: number) => Math.max(0, Math.floor(height / railHeight));
