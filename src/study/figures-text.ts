/** As in "1 小时 30 分钟", which the widgets translate. */
export function studyDuration(seconds: number) {
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  return hours > 0 ? `${hours} 小时 ${minutes % 60} 分钟` : `${minutes} 分钟`;
}

/** A day as "4/2", a month as "2026/04". */
export function bucketLabel(bucket: string) {
  const [, year, month, day] = /^(\d{4})-(\d{2})(?:-(\d{2}))?/.exec(bucket) ?? [];
  if (!year || !month) return bucket;
  return day ? `${Number(month)}/${Number(day)}` : `${year}/${month}`;
}

/** As in "87.5%". */
export const rateText = (rate: number) => `${(rate * 100).toFixed(1)}%`;
