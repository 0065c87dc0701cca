import { z } from "zod";
import { controlOrBackslash, isSafeArchivePath } from "./ebook-archive";

function isArchiveLocal(href: string) {
  if (/\s/.test(href) || controlOrBackslash.test(href)) return false;
  try {
    decodeURIComponent(href.slice(href.indexOf("#") + 1));
    return isSafeArchivePath(decodeURIComponent(href.split(/[?#]/, 1)[0] ?? ""));
  } catch {
    return false;
  }
}

/** A book's table of contents: where it was found, and its entries in reading order. */
export const ebookTocSchema = z
  .object({
    source: z.enum(["nav", "ncx", "none"]),
    entries: z
      .array(
        z.object({
          label: z.string().min(1).max(2048),
          depth: z.int().min(0).max(32),
          /** The archive path of the target with an optional fragment; null for a heading without a target. */
          href: z.string().min(1).max(16_384).nullable(),
        }),
      )
      .max(10_000),
  })
  .superRefine(({ source, entries }, context) => {
    const report = (message: string, path: PropertyKey[]) =>
      context.addIssue({ code: "custom", message, path });
    if (source === "none" && entries.length > 0) {
      report("Absent EPUB TOC cannot contain entries", ["entries"]);
    }
    let deepest = 0;
    for (const [index, { depth, href }] of entries.entries()) {
      if (depth > deepest) report("Invalid EPUB TOC hierarchy", ["entries", index, "depth"]);
      if (href !== null && !isArchiveLocal(href)) {
        report("EPUB TOC target must be archive-local", ["entries", index, "href"]);
      }
      deepest = depth + 1;
    }
  });

export type EbookToc = z.infer<typeof ebookTocSchema>;

/** Finds the chapter that an entry leads into. A chapter is named by its file, an entry by an address, perhaps with escapes. */
export function chapterFinder(chapters: readonly { spineHref: string }[]) {
  const indexes = new Map(chapters.map(({ spineHref }, index) => [spineHref, index]));
  return (href: string | null) => {
    const path = href?.split(/[?#]/, 1)[0] ?? "";
    return indexes.get(path) ?? indexes.get(decodeURIComponent(path));
  };
}
