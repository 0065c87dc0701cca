export const pageSize = 20;

export const newestFirst = <Field extends "createdAt" | "updatedAt">(orderBy: Field) => [
  { orderBy, order: "desc" as const },
];

/** All documents but books. */
export const shortDocumentTypes = ["document", "article", "web_page", "pasted_text"] as const;

/** The server's episode type for a type tab. Tabs that hold no episodes, or all of them, have none. */
export function episodeTypeOf(contentType: string) {
  if (contentType === "podcast") return "audio";
  return contentType === "video" || contentType === "book" ? contentType : undefined;
}
export const showsEpisodes = (contentType: string) => contentType !== "reading";
export const showsDocuments = (contentType: string) => contentType !== "video" && contentType !== "podcast";

const noFilter = ["", "all", "全部"];
const languageNames = new Map([
  ["英语", "english"],
  ["中文", "chinese"],
  ["日语", "japanese"],
]);

/** Takes a language's code or Chinese name, or "all" or "全部" for any. */
export const languageCode = (choice = "") =>
  noFilter.includes(choice) ? undefined : (languageNames.get(choice) ?? choice);

/** Takes one level, a band of two, or "all" or "全部" for any. */
export function levelCodes(choice = "") {
  if (noFilter.includes(choice)) return undefined;
  return /^(A1-A2|B1-B2|C1-C2)$/.test(choice) ? choice.split("-") : [choice];
}
