/** When an item was last opened, or nothing for a missing or unreadable date. */
export function formatHistoryDate(
  value: Date | string | number | null | undefined,
  language: string,
  withYear = false,
): string | undefined {
  if (!value) return undefined;
  const date = value instanceof Date ? value : new Date(value);
  if (Number.isNaN(date.getTime())) return undefined;
  const format = new Intl.DateTimeFormat(language, {
    year: withYear ? "numeric" : undefined,
    month: "short",
    day: "numeric",
    hour: "numeric",
    minute: "2-digit",
  });
  // Some devices carry no Chinese dates and would silently write English ones.
  if (language.startsWith("zh") && !format.resolvedOptions().locale.startsWith("zh"))
    return chineseDate(date, withYear);
  return format.format(date);
}

function chineseDate(date: Date, withYear: boolean) {
  const year = withYear ? `${date.getFullYear()}年` : "";
  const minute = String(date.getMinutes()).padStart(2, "0");
  return `${year}${date.getMonth() + 1}月${date.getDate()}日 ${date.getHours()}:${minute}`;
}
