import { type EbookLocator, ebookLocatorSchema } from "@/model/ebook-locator";
import { readZavLocator } from "@/model/locator-text";
import { chapterBodyCfi } from "../records/ebook-chapter-cfi";
import type { OriginalEbookManifest } from "../records/original-book";
import { assertOriginalLocator } from "./bridge";

/** What a link to a place in a book may say. */
export type RequestedPlace = { ebookLocator?: string; sectionIndex?: string };

type StartPlace = { locator: EbookLocator | null } | { problem: string; detail: string };

/** Where a book opens: at the place that a link asks for, else where the reader stopped, else at its beginning. */
export function originalStartPlace(
  { ebookLocator, sectionIndex }: RequestedPlace,
  manifest: OriginalEbookManifest,
  resume: EbookLocator | null | undefined,
): StartPlace {
  const { contentChecksum, chapters } = manifest;
  const isInBook = (locator: EbookLocator) => {
    try {
      assertOriginalLocator(locator, manifest, chapters);
      return true;
    } catch {
      return false;
    }
  };
  if (ebookLocator) {
    const { data: locator } = ebookLocatorSchema.safeParse(readZavLocator(ebookLocator));
    if (!locator) return { problem: "阅读位置无效", detail: "请从书籍入口重新打开。" };
    if (isInBook(locator)) return { locator };
    return { problem: "阅读位置与原书版本不一致", detail: "请重新打开书籍。" };
  }
  if (sectionIndex) {
    const base = chapters[Number(sectionIndex)]?.cfiBase;
    if (!base) return { problem: "书籍章节无效", detail: "请从目录重新选择章节。" };
    return { locator: { kind: "epub", contentChecksum, cfi: chapterBodyCfi(base) } };
  }
  // A place of an older version leads nowhere any more, and is no reason to keep the book shut.
  return { locator: resume && isInBook(resume) ? resume : null };
}
