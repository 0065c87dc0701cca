import { safeEbookEntryName } from "@/reader/records/ebook-archive";

/** Whether a reference names a scheme, as in "mailto:…". */
export const hasScheme = (reference: string) => /^[a-z][a-z0-9+.-]*:/i.test(reference);

/** The archive path of what a chapter refers to. */
export function resolveEbookResourcePath(chapterPath: string, reference: string) {
  if (reference === "" || reference.startsWith("/") || hasScheme(reference)) {
    throw new Error("EPUB image must use an archive-local path");
  }
  const path = safeEbookEntryName(chapterPath).split("/").slice(0, -1);
  for (const name of decodeURIComponent(reference.replace(/[?#].*$/s, "")).split("/")) {
    if (name === "" || name === ".") continue;
    if (name !== "..") path.push(name);
    else if (path.pop() === undefined) throw new Error("EPUB image escapes the archive");
  }
  return safeEbookEntryName(path.join("/"));
}
