/*
 * Turns the server's search reply into typed sections of rows for the results list. The reply's
 * frame is checked strictly, while the rows within it are read leniently: a row that lacks an id
 * or a title is dropped and the rest stay. Sections are taken in the order of searchSections,
 * whatever order the reply has. The limit and the summed total travel along, since the screen
 * works out its last page from them.
 */
import { z } from "zod";
import type { ContentCategory, ContentKind, MobileContentItem } from "@/model/content-item";
import { formatPlaybackTime } from "@/model/playback-time";
import { asNumber, asRecord, asString, asTexts, type LooseRecord } from "@/model/record-fields";
import { documentReadingSummary } from "../document-reading-summary";
import { type SearchSection, searchSections } from "./search-params";

export type FoundMaterial = {
  item: MobileContentItem;
  /** What the server calls it when it is marked as a favorite. */
  favoriteKind: ContentKind | "collection";
  /** The subtitle of an episode. */
  about?: string;
  /** How much a collection holds. */
  itemCount?: number;
};

export type FoundSection = { name: SearchSection; total: number; found: FoundMaterial[] };

/**
 * The limit must be above zero because the screen divides the total by it.
 */
const replySchema = z.looseObject({
  limit: z.number().positive(),
  sections: z.record(z.string(), z.unknown()),
});

/** The sections that hold anything, in the order of the tabs. */
export function readSearchReply(reply: unknown, personal: boolean) {
  // Throws on a malformed frame, so the query fails instead of showing an empty result.
  const { limit, sections } = replySchema.parse(reply);
  const read = searchSections.flatMap((name): FoundSection[] => {
    const total = asNumber(sections[name], "total") ?? 0;
    if (total === 0 || (name === "collection" && !personal)) return [];
    const { items } = asRecord(sections[name]);
    const rows = Array.isArray(items) ? items : [];
    // The total stays as the server counted it, so it can exceed the rows found here: they are one
    // page at most, less the dropped ones.
    return [{ name, total, found: rows.flatMap((row) => readFound(asRecord(row), name) ?? []) }];
  });
  return { limit, sections: read, total: read.reduce((sum, { total }) => sum + total, 0) };
}

function readFound(row: LooseRecord, section: SearchSection): FoundMaterial | undefined {
  const id = asString(row.id);
  const title = asString(row.title) ?? asString(row.name);
  // An empty id or title counts as missing too.
  if (!id || !title) return;
  if (section === "collection") {
    const item = {
      ...shared(row, id, title),
      kind: "reading" as const,
      category: "reading" as const,
      meta: "",
    };
    return { item, favoriteKind: "collection", itemCount: asNumber(row.itemCount) };
  }
  // Documents have a title, episodes a name.
  const document = asString(row.title) !== undefined;
  // In the section "book", a row with a title becomes "reading" and one with only a name becomes
  // "audio"; both keep the category "book".
  const kind: ContentKind = document ? "reading" : section === "video" ? "video" : "audio";
  // A length that rounds to 0, such as 0.4 seconds, leaves the meta line empty.
  const seconds = document ? 0 : Math.round(asNumber(row.duration) ?? 0);
  return {
    favoriteKind: kind,
    about: document ? undefined : asString(row.subtitle),
    item: {
      ...shared(row, id, title),
      kind,
      category: category(section, kind),
      subtitle: document ? asString(row.author) : undefined,
      meta: seconds >= 1 ? formatPlaybackTime(seconds) : "",
      historySummary: document ? documentReadingSummary(row) : undefined,
    },
  };
}

function category(section: SearchSection, kind: ContentKind): ContentCategory {
  if (section === "book") return "book";
  return kind === "audio" ? "podcast" : kind;
}

const shared = (row: LooseRecord, id: string, title: string) => ({
  id,
  title,
  image: asString(row.coverUrl) ?? asString(row.cover),
  level: asString(row.level),
  tags: asTexts(row.tags),
  isFavorited: row.isFavorited === true || row.is_favorited === true,
  canFavorite: row.canFavorite !== false,
});
