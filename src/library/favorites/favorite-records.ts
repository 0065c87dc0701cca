import type { Href } from "expo-router";
import type { ContentCategory, ContentKind } from "@/model/content-item";
import { asNumber, asString, asTexts, type LooseRecord } from "@/model/record-fields";
import { withCollectionSummary } from "../collections/collection-records";
import { contentHref } from "../content-href";

export const favoriteTypeOptions = [
  { value: "video", label: "视频" },
  { value: "audio", label: "播客" },
  { value: "books", label: "书籍" },
  { value: "documents", label: "文档" },
  { value: "collections", label: "合集" },
] as const;
export type FavoriteType = (typeof favoriteTypeOptions)[number]["value"];

/** One entry of the learner's favorites, of whatever type. */
export type FavoriteRecord = {
  id: string;
  /** The tab that it stands on. */
  tab: FavoriteType;
  title?: string;
  cover?: string;
  subtitle?: string;
  author?: string;
  type?: string;
  /** In seconds. */
  duration?: number;
  /** One level, or the range of a collection. */
  level?: string;
  itemCount?: number;
  tags: string[];
  /** How far a document was read, in percent. */
  progress?: number;
  wordCount?: number;
  sectionCount?: number;
};

export function readFavorite(row: LooseRecord, tab: FavoriteType): FavoriteRecord | undefined {
  const id = asString(row.id);
  if (!id) return;
  const collection = tab === "collections" ? withCollectionSummary(row) : undefined;
  return {
    id,
    tab,
    title: asString(row.title) ?? asString(row.name),
    cover: asString(row.cover) ?? asString(row.coverUrl),
    subtitle: asString(row.subtitle),
    author: asString(row.author),
    type: asString(row.type),
    duration: asNumber(row.duration),
    level: asString(row.level) ?? collection?.levelRange ?? undefined,
    itemCount: collection?.itemCount,
    tags: asTexts(row.tags),
    progress: asNumber(row.progress, "percent"),
    wordCount: asNumber(row.wordCount),
    sectionCount: asNumber(row.sectionCount),
  };
}

export const isDocumentTab = (tab: FavoriteType) => tab === "books" || tab === "documents";

/** How a favorite is drawn. Its tab alone decides how it is opened and unmarked. */
export function favoriteKind({ tab, type }: Pick<FavoriteRecord, "tab" | "type">): ContentKind {
  if (isDocumentTab(tab) || type === "book" || type === "document") return "reading";
  return tab === "audio" || type === "audio" ? "audio" : "video";
}

export function favoriteCategory({ tab, type }: Pick<FavoriteRecord, "tab" | "type">): ContentCategory {
  if (tab === "books" || type === "book") return "book";
  if (tab === "documents" || type === "document") return "reading";
  return tab === "audio" || type === "audio" ? "podcast" : "video";
}

export function favoriteHref({ id, tab }: FavoriteRecord): Href {
  if (tab === "collections") return { pathname: "/collection-detail", params: { id } };
  return contentHref({ id, kind: favoriteKind({ tab }) });
}
