import { momentText } from "@/i18n/format";

/** When an item was last opened, or nothing for a missing or unreadable date. */
export const formatHistoryDate = (
  value: Date | string | number | null | undefined,
  language: string,
  withYear = false,
) => momentText(value, language, withYear ? "moment" : "recent");
