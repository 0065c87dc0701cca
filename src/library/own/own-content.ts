import type { MobileContentItem } from "@/model/content-item";
import { formatPlaybackTime } from "@/model/playback-time";
import type { ManagedContentItem } from "@/server/data/content-records";
import { readServerErrorData } from "@/server/transport/server-error";

type Processing = NonNullable<ManagedContentItem["processing"]>;

export const hasFailed = ({ status }: Processing) => status === "failed" || status === "timeout";

/** Until the server is done with an item it can be neither opened nor edited. */
export const isInProgress = ({ processing }: Pick<ManagedContentItem, "processing">) =>
  processing !== undefined && !hasFailed(processing);

export function processingLabel({ status }: Processing) {
  if (status === "failed") return "处理失败";
  if (status === "timeout") return "处理超时";
  return status === "processing" ? "处理中" : "排队中";
}

/** What can be done with the learner's own material, in words. */
export const ownContentActions = {
  episode: { open: "播放", remove: "删除媒体", askToRemove: "删除媒体？" },
  document: { open: "打开阅读", remove: "删除文档", askToRemove: "删除文档？" },
};

export const ownContentKind = ({ kind, mediaType }: Pick<ManagedContentItem, "kind" | "mediaType">) =>
  kind === "document" ? "reading" : mediaType === "video" ? "video" : "audio";

/** The learner's own material as one entry among others. */
export const ownContentItem = (item: ManagedContentItem): MobileContentItem => ({
  id: item.id,
  title: item.title,
  untitled: item.untitled,
  kind: ownContentKind(item),
  category: item.category,
  image: item.coverUrl ?? undefined,
  subtitle: item.author || item.subtitle || undefined,
  meta: item.duration ? formatPlaybackTime(item.duration) : "",
  level: item.level ?? undefined,
  tags: item.tags,
  isFavorited: item.isFavorited,
  canFavorite: false,
});

export function managedContentDeleteErrorMessage(kind: ManagedContentItem["kind"], error: unknown) {
  return kind === "document" && readServerErrorData(error).code === "CONFLICT"
    ? "文档正在处理，请等待处理完成后再删除。"
    : "删除失败，请重试。";
}
