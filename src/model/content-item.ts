import { type CefrLevel, cefrLevelSchema } from "./cefr-levels";
import { isReadingDocumentFormat } from "./document-formats";
import { asDate, asNumber, asRecord, asString, asTexts, type LooseRecord, listFrom } from "./record-fields";

/** An item of kind "reading" opens in the reader, every other one in the player. */
export type ContentKind = "audio" | "video" | "reading";

/** Decides which type filter an item passes. */
export type ContentCategory = "book" | "reading" | "video" | "podcast";

/** One entry of any list of material. */
export type MobileContentItem = {
  id: string;
  title: string;
  /** The title then is the app's own word, which screens localize. */
  untitled?: boolean;
  kind: ContentKind;
  category: ContentCategory;
  image?: string;
  subtitle?: string;
  /** Category, level, length and author in one line. */
  meta: string;
  /** One level, or the range of a collection. */
  level?: string;
  tags: string[];
  isFavorited: boolean;
  canFavorite: boolean;
  /** Set in lists of recently used material, like the summary. */
  historyAt?: Date | string;
  historySummary?: string;
  /** A percentage. */
  progress?: number;
};

/** Nothing for a record without a title: it is no item. */
export function mapContentItem(value: unknown, fallbackKind: ContentKind): MobileContentItem | undefined {
  const record = asRecord(value);
  const title = asString(record.title) ?? asString(record.name);
  if (!title) return;
  const kind = contentKind(record) ?? fallbackKind;
  const category = contentCategory(record, kind);
  return {
    id: asString(record.id) ?? title,
    title,
    kind,
    category,
    image: asString(record.cover) ?? asString(record.coverUrl),
    subtitle: asString(record.subtitle)?.trim(),
    meta: contentMeta(record, kind, category),
    level: mobileContentLevel(record.level) ?? undefined,
    tags: asTexts(record.tags),
    isFavorited: record.isFavorited === true,
    canFavorite: record.canFavorite !== false,
    historyAt: asDate(record.historyAt),
    progress: asNumber(record.progress, "progressPercent") ?? asNumber(record.progress, "percent"),
  };
}

/** Takes a paged reply or a plain list. */
export const mapContentList = (reply: unknown, fallbackKind: ContentKind) =>
  (Array.isArray(reply) ? reply : listFrom(reply)).flatMap(
    (entry: unknown) => mapContentItem(entry, fallbackKind) ?? [],
  );

export const mobileContentLevel = (value: unknown): CefrLevel | null =>
  cefrLevelSchema.safeParse(value).data ?? null;

function contentKind({ type, kind, format }: LooseRecord): ContentKind | undefined {
  // A book without a format is an episode: an audiobook.
  if (type === "audio" || (type === "book" && !asString(format))) return "audio";
  if (type === "video") return "video";
  if (kind === "reading" || isReadingDocumentFormat(format)) return "reading";
}

function contentCategory({ type }: LooseRecord, kind: ContentKind): ContentCategory {
  if (type === "book") return "book";
  return kind === "audio" ? "podcast" : kind;
}

export const contentKindLabels: Record<ContentKind, string> = {
  audio: "音频",
  reading: "阅读",
  video: "视频",
};

export function contentTypeLabel({ kind, category }: Pick<MobileContentItem, "kind" | "category">) {
  if (category === "book") return kind === "audio" ? "有声书" : "书籍";
  return category === "reading" ? "文档" : contentKindLabels[kind];
}

function contentMeta(record: LooseRecord, kind: ContentKind, category: ContentCategory) {
  const parts = [
    contentTypeLabel({ kind, category }),
    asString(record.level),
    durationLabel(asNumber(record.duration)),
    asString(record.author) ?? asString(record.artist),
  ];
  return parts.filter(Boolean).join(" · ");
}

const durationLabel = (seconds: number | undefined) =>
  seconds ? `${Math.max(1, Math.round(seconds / 60))} min` : undefined;
