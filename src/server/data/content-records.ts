/*
 * Turns loosely typed server records into the complete shapes that the app's lists, history and
 * editing forms use. Values are read through the record-fields helpers, so a field of the wrong
 * type counts as absent and gets a default instead of raising an error. History entries and the
 * contents of collections go through the shared content item mappers, which drop what has no
 * title. Uploads and collections themselves are never dropped: they get a placeholder title and a
 * flag that says so.
 */
import { fillCopy } from "@/i18n/fill-copy";
import type { CefrLevel } from "@/model/cefr-levels";
import {
  type ContentCategory,
  type ContentKind,
  type MobileContentItem,
  mapContentItem,
  mapContentList,
  mobileContentLevel,
} from "@/model/content-item";
import type { MaterialKind } from "@/model/material-kind";
import { asList, asNumber, asRecord, asString, asTexts, type LooseRecord } from "@/model/record-fields";

/**
 * Keeps a percent within 0 to 100, so 130 becomes 100 and an absent value 0.
 */
const percentage = (value: number | undefined) => Math.min(100, Math.max(0, value ?? 0));

export const playedSummary = (percent: number) => fillCopy("已播放 {percent}", { percent });
export const readSummary = (percent: number) => fillCopy("已阅读 {percent}", { percent });
export const sectionsSummary = (count: number) => fillCopy("{count} 个章节", { count });
export const itemsSummary = (count: number) => fillCopy("{count} 条内容", { count });

/** An entry of the recently used material: an episode or a document with the learner's place in it. */
export function mapHistoryItem(value: unknown): MobileContentItem | undefined {
  // Anything that is not a record must read as an empty one here, since the fields are taken from
  // it unchecked.
  const entry = asRecord(value);
  const { kind, progress, historyAt } = entry;
  if (kind === "episode") {
    const episode = asRecord(entry.episode);
    // Progress and time belong to the entry, not to the episode, so they are spread in last and
    // win over fields of the same name.
    const item = mapContentItem({ ...episode, progress, historyAt }, "video");
    // An episode without a title ends here as undefined; audio keeps its item without a summary.
    if (!item || episode.type !== "video") return item;
    return { ...item, historySummary: playedSummary(percentage(asNumber(progress, "progressPercent"))) };
  }
  if (kind === "document") {
    const document = asRecord(entry.document);
    // The author stands in the subtitle, so the line below must not repeat the name.
    const subtitle = asString(document.author) ?? documentTypeLabel(document.type);
    // The null must come after the spread, or the record's own author would return to the line
    // below the title.
    const item = mapContentItem({ ...document, author: null, subtitle, progress, historyAt }, "reading");
    return item && { ...item, historySummary: readingSummary(progress, document.sectionCount) };
  }
  // Entries of any other kind are read as content items themselves, with video as the fallback
  // kind.
  return mapContentItem(entry, "video");
}

/**
 * A place in the text says more than its length, so sections are named only while the percent is 0
 * or absent. With neither there is no summary.
 */
function readingSummary(progress: unknown, sectionCount: unknown) {
  const percent = asNumber(progress, "percent") ?? 0;
  if (percent > 0) return readSummary(percent);
  const sections = asNumber(sectionCount);
  return sections === undefined ? undefined : sectionsSummary(sections);
}

/**
 * Fills the subtitle where an author would stand, so a book gets "unknown author" and not its
 * type. Unknown and absent types end as "文章".
 */
function documentTypeLabel(type: unknown) {
  if (type === "book") return "未知作者";
  if (type === "web_page") return "网页";
  if (type === "pasted_text") return "粘贴文本";
  return type === "document" ? "文档" : "文章";
}

export type EpisodeType = "audio" | "book" | "video";

const episodeType = (value: unknown): EpisodeType | null =>
  value === "audio" || value === "book" || value === "video" ? value : null;

/** One of the learner's own uploads, with all that its editing form needs. */
export type ManagedContentItem = {
  id: string;
  kind: MaterialKind;
  title: string;
  /**
   * True when the title is a placeholder, so that it can be told from a name the learner gave.
   */
  untitled: boolean;
  subtitle: string;
  author: string | null;
  description: string | null;
  coverUrl: string | null;
  category: ContentCategory;
  /** Of documents. */
  format?: string;
  /** Of episodes. */
  mediaType: EpisodeType | null;
  language: string;
  level: CefrLevel | null;
  tags: string[];
  collectionIds: string[];
  downloadUrl: string;
  sourceUrl: string;
  duration?: number;
  isFavorited: boolean;
  /** Present while the item is not ready: "processing", "failed", "timeout" or, with any other text, waiting. */
  processing?: { status: string; percent: number };
};

const untitled = { episode: "未命名媒体", document: "未命名文档" };

/**
 * Accepts any value, even undefined, and always returns an item, so a broken upload stays in the
 * list and can still be edited.
 */
export function mapManagedContent(value: unknown, kind: ManagedContentItem["kind"]): ManagedContentItem {
  const record = asRecord(value);
  // The title wins over the name. Undefined has to survive this line, because the id, the
  // placeholder and the untitled flag below depend on it.
  const title = asString(record.title) ?? asString(record.name);
  // A document of type "book" gets null here; its category still becomes "book", as that is read
  // from the raw type.
  const mediaType = kind === "episode" ? episodeType(record.type) : null;
  // Without an id of its own, the item gets one from its kind and title, such as "document-Notes"
  // or "episode-content", so such ids are only as distinct as the titles.
  return {
    id: asString(record.id) ?? `${kind}-${title ?? "content"}`,
    kind,
    title: title ?? untitled[kind],
    untitled: title === undefined,
    subtitle: asString(record.subtitle) ?? "",
    author: asString(record.author) ?? asString(record.artist) ?? null,
    description: asString(record.description) ?? null,
    coverUrl: asString(record.coverUrl) ?? asString(record.cover) ?? null,
    category: managedCategory(record, kind),
    format: kind === "document" ? asString(record.format)?.trim() : undefined,
    mediaType,
    language: asString(record.language) ?? "english",
    level: mobileContentLevel(record.level),
    tags: asTexts(record.tags),
    collectionIds: asList(record.collections).flatMap(
      (collection) => asString(asRecord(collection).id) ?? [],
    ),
    downloadUrl: asString(record.downloadUrl) ?? "",
    sourceUrl: asString(record.sourceUrl) ?? "",
    duration: asNumber(record.duration),
    isFavorited: record.isFavorited === true,
    processing: processingState(record, kind),
  };
}

/**
 * The book check comes first because both kinds can be books. After it the type matters for
 * episodes only, and those of unknown type count as podcasts.
 */
function managedCategory({ type }: LooseRecord, kind: ManagedContentItem["kind"]): ContentCategory {
  if (type === "book") return "book";
  if (kind === "document") return "reading";
  return type === "video" ? "video" : "podcast";
}

/**
 * Gives undefined once nothing is pending. The percent comes from the workflow in both cases, even
 * when the status is the record's own.
 */
function processingState(record: LooseRecord, kind: ManagedContentItem["kind"]) {
  const workflow = asRecord(record.processingWorkflow);
  const running = asString(workflow.status);
  const percent = percentage(asNumber(workflow.progress, "percent"));
  // A live workflow wins over the record's own status. Any unknown text passes as it is and counts
  // as waiting, so only these two endings lead on to the check below.
  if (running && running !== "succeeded" && running !== "partial_failed") return { status: running, percent };
  const own = record.status;
  // Documents are left out: one marked "failed" after its workflow has ended reports nothing.
  if (kind === "episode" && (own === "processing" || own === "failed")) return { status: own, percent };
}

const collectionLanguages = ["english", "chinese", "french", "japanese", "korean"] as const;

export type MobileCollection = {
  id: string;
  title: string;
  untitled: boolean;
  subtitle: string;
  description: string;
  cover: string;
  type: EpisodeType | "document";
  language: (typeof collectionLanguages)[number];
  tags: string[];
  /** Made by the learner, not by the house. */
  mine: boolean;
  isFavorited: boolean;
  canFavorite: boolean;
  episodes: MobileContentItem[];
};

/**
 * Entries take the collection's type as their fallback kind. Being a full record, it fails to
 * compile when a collection type is added without a kind.
 */
const collectionItemKinds: Record<MobileCollection["type"], ContentKind> = {
  document: "reading",
  book: "audio",
  audio: "audio",
  video: "video",
};

export function mapMobileCollection(value: unknown): MobileCollection {
  const record = asRecord(value);
  // episodeType knows no documents, so they are checked first; otherwise they would end as video.
  const type = record.type === "document" ? "document" : (episodeType(record.type) ?? "video");
  // The default collection shows a fixed title and counts as untitled, even if the record has a
  // title. The cover field wins over coverUrl here, the other way round than for uploads.
  return {
    id: asString(record.id) ?? "",
    title: record.isDefault === true ? "默认合集" : (asString(record.title) ?? "未命名合集"),
    untitled: record.isDefault === true || asString(record.title) === undefined,
    subtitle: asString(record.subtitle) ?? "",
    description: asString(record.description) ?? "",
    cover: asString(record.cover) ?? asString(record.coverUrl) ?? "",
    type,
    language: collectionLanguages.find((language) => language === record.language) ?? "english",
    tags: asTexts(record.tags),
    mine: record.access === "private" || record.ownerType === "user",
    isFavorited: record.isFavorited === true,
    canFavorite: record.canFavorite !== false,
    episodes: mapContentList(asList(record.episodes), collectionItemKinds[type]),
  };
}
