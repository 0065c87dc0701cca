/*
 * Words a progress record by its kind: a percentage for documents, a playback time for the rest.
 * Missing progress counts as zero.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { formatPlaybackTime } from "@/model/playback-time";
import { readSummary } from "@/server/data/content-records";
import type { CollectionItem } from "./collection-records";

/** How far the learner got with an item, as Chinese copy. */
export function itemProgressText(progress: CollectionItem["progress"], document: boolean) {
  const { progressPercent, positionMs } = progress ?? { progressPercent: 0, positionMs: 0 };
  if (progressPercent === 100) return "已完成";
  if (document) return progressPercent > 0 ? readSummary(progressPercent) : "尚未开始";
  if (positionMs <= 0) return "尚未开始";
  // Positions are milliseconds: 83400 / 1000 is 83.4, which rounds to 83 seconds.
  return fillCopy("已播放至 {time}", { time: formatPlaybackTime(Math.round(positionMs / 1000)) });
}
