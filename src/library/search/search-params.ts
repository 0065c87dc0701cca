import { type ContentTag, isContentTag, normalizeContentTags } from "@/model/content-tags";

const publicTypes = ["video", "audio", "book", "document"] as const;
export const searchSections = [...publicTypes, "collection"] as const;
export type SearchSection = (typeof searchSections)[number];
export type SearchType = SearchSection | "all";

export const longestQuery = 300;
export const lastSearchPage = 1000;

export type MaterialSearch = {
  q: string;
  type: SearchType;
  /** Searches the learner's own shelf instead of the catalogue. */
  personal: boolean;
  tags: ContentTag[];
  page: number;
};

/** What the address of the screen asks for; whatever it can't mean counts as absent. */
export function parseMaterialSearchParams(
  params: Readonly<Record<string, string | string[] | undefined>>,
): MaterialSearch {
  const text = (name: string) => {
    const value = params[name];
    return typeof value === "string" ? value : "";
  };
  const personal = text("scope") === "personal";
  const types: readonly SearchType[] = personal ? searchSections : publicTypes;
  const type = types.find((known) => known === text("type")) ?? "all";
  const page = Number(text("page"));
  return {
    q: text("q").trim().slice(0, longestQuery),
    type,
    personal,
    tags: personal ? normalizeContentTags(text("tags").split(",").filter(isContentTag)) : [],
    // The overview of all types has one page.
    page: type !== "all" && Number.isInteger(page) && page > 0 ? Math.min(page, lastSearchPage) : 1,
  };
}

/** Tags alone are a question to one's own shelf. */
export const asksForSomething = ({ q, personal, tags }: MaterialSearch) =>
  q !== "" || (personal && tags.length > 0);
