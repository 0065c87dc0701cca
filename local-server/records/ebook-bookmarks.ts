/*
 * Describes a learner's bookmarks in e-books, kept as one list per user; seeding starts with none.
 */
import type { EbookLocator } from "../../src/model/ebook-locator";
import type { PerUser } from "./per-user";

export type EbookBookmark = {
  id: string;
  documentId: string;
  label: string;
  ebookLocator: EbookLocator;
};

export const seedEbookBookmarks = (): PerUser<EbookBookmark[]> => ({});
