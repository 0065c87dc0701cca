import { fillCopy } from "@/i18n/fill-copy";
import { momentText } from "@/i18n/format";

/** Such as one hour and thirty minutes, as copy. */
export function studyDuration(seconds: number) {
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  return hours > 0
    ? fillCopy("{hours} 小时 {minutes} 分钟", { hours, minutes: minutes % 60 })
    : fillCopy("{minutes} 分钟", { minutes });
}

/** The day or the month that a row of figures stands for. */
export function bucketLabel(bucket: string, language: string) {
  const [date, day] = /^\d{4}-\d{2}(-\d{2})?/.exec(bucket) ?? [];
  return momentText(date, language, day ? "day" : "month") ?? bucket;
}
