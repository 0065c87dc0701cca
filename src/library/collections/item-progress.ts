import { formatPlaybackTime } from "@/model/playback-time";
import type { CollectionItem } from "./collection-records";

/** How far the learner got with an item, as Chinese copy. */
export function itemProgressText(progress: CollectionItem["progress"], document: boolean) {
  const { percent, positionMs } = progress ?? { percent: 0, positionMs: 0 };
  if (percent === 100) return "已完成";
  if (document) return percent > 0 ? `已阅读 ${percent}%` : "尚未开始";
  if (positionMs <= 0) return "尚未开始";
  return `已播放至 ${formatPlaybackTime(Math.round(positionMs / 1000))}`;
}
