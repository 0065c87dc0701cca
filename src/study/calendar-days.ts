import { momentText } from "@/i18n/format";

const daysLater = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** How far a date is from the Monday of its week. */
const daysSinceMonday = (date: Date) => (date.getDay() + 6) % 7;

/** The seven local dates of the week, from Monday. */
export const weekOf = (date: Date) =>
  Array.from({ length: 7 }, (_, index) => daysLater(date, index - daysSinceMonday(date)));

/** Such as "2026-04". */
export const monthKey = (month: Date) =>
  `${month.getFullYear()}-${String(month.getMonth() + 1).padStart(2, "0")}`;

export const monthsLater = (month: Date, months: number) =>
  new Date(month.getFullYear(), month.getMonth() + months, 1);

/** The days of a month as a calendar shows them: null for each empty place before the first. */
export function monthCells(month: Date): (string | null)[] {
  const days = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
  return [
    ...Array.from({ length: daysSinceMonday(monthsLater(month, 0)) }, () => null),
    ...Array.from({ length: days }, (_, index) => `${monthKey(month)}-${String(index + 1).padStart(2, "0")}`),
  ];
}

const chineseDays = [..."一二三四五六日"];

/** Short names from Monday, in the interface language. */
export const weekdayNames = (language: string) =>
  language.startsWith("zh")
    ? chineseDays
    : // The first of January 2024 was a Monday.
      chineseDays.map((_, index) => momentText(new Date(2024, 0, index + 1), language, "weekday") ?? "");
