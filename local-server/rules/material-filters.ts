/*
 * Defines the filters for lists of episodes and documents, and one test that serves both. The
 * conditions in matches are joined by "and", and a filter left out lets everything through.
 */
import { z } from "zod";

export const documentTypes = ["book", "document", "article", "web_page", "pasted_text"] as const;
export const episodeTypes = ["video", "audio", "book"] as const;

const sharedFilters = {
  language: z.string().optional(),
  levels: z.array(z.string()).optional(),
  query: z.string().max(300).optional(),
  tags: z.array(z.string()).optional(),
};
export const episodeFilters = z.object({
  ...sharedFilters,
  type: z.enum(episodeTypes).optional(),
  visible: z.boolean().optional(),
});
export const documentFilters = z.object({
  ...sharedFilters,
  type: z.enum(documentTypes).optional(),
  types: z.array(z.enum(documentTypes)).optional(),
});

type Filters = z.infer<typeof episodeFilters> | z.infer<typeof documentFilters>;

type Material = {
  type: string;
  author?: string;
  subtitle?: string;
  language: string;
  level?: string | null;
  tags: readonly string[];
} & ({ name: string } | { title: string });

/** The words of the search may stand anywhere, in any order; of several tags one is enough. */
export function matches(item: Material, filters: Filters = {}) {
  const { language, levels, query = "", tags = [], type } = filters;
  // Only document filters have this list. If type is given too, the item must satisfy both.
  const types = "types" in filters ? filters.types : undefined;
  // A missing author or subtitle adds no text.
  const text = ["name" in item ? item.name : item.title, item.author, item.subtitle].join(" ").toLowerCase();
  // Words are found inside longer ones and in any order: "lake swan" finds "Swan Lake", and "art"
  // finds "Party". An item without a level fails as soon as levels are asked for.
  return (
    (!language || item.language === language) &&
    (!levels?.length || levels.some((level) => level === item.level)) &&
    (!type || item.type === type) &&
    (!types?.length || types.some((one) => one === item.type)) &&
    (tags.length === 0 || tags.some((tag) => item.tags.includes(tag))) &&
    query
      .toLowerCase()
      .split(/\s+/)
      .every((word) => text.includes(word))
  );
}
