import { oneOf } from "@/i18n/fill-copy";
import { contentTypeLabel, type MobileContentItem } from "@/model/content-item";

const metadataWords = new Set([
  "视频",
  "音频",
  "阅读",
  "书籍",
  "有声书",
  "文档",
  "未知作者",
  "网页",
  "粘贴文本",
  "文章",
]);

const separator = " · ";

/** Joins parts of a metadata line. Only the data layer's own words are copy; authors and subtitles are not. */
export const joinMetadata = (parts: readonly string[], localize: (copy: string) => string) =>
  parts.map((part) => (metadataWords.has(part) ? localize(oneOf(part)) : part)).join(separator);

/**
 * What the metadata line says beside the type icon and the level pill. The length comes first and the subtitle last,
 * because narrow windows cut the line.
 */
export function contentMetadataParts(
  item: Pick<MobileContentItem, "kind" | "category" | "subtitle" | "meta" | "level">,
): string[] {
  const parts = item.meta.split(separator).map((part) => part.trim());
  if (parts[0] === contentTypeLabel(item)) parts.shift();
  const distinct = new Set([...parts, item.subtitle?.trim() ?? ""]);
  return [...distinct].filter((part) => part && part !== item.level);
}

/** The parts of a metadata line before and after its level. */
export function splitAtLevel(meta: string, level?: string): { before: string[]; after: string[] } {
  const parts = meta ? meta.split(separator) : [];
  const at = level ? parts.indexOf(level) : -1;
  return at < 0 ? { before: parts, after: [] } : { before: parts.slice(0, at), after: parts.slice(at + 1) };
}
