import { statisticsDateRange } from "../../src/model/statistics-input";

/** The date that a calendar in the zone shows, as 2026-03-07. */
export const dateIn = (timeZone: string, time: number) =>
  new Intl.DateTimeFormat("en-CA", { timeZone }).format(time);

/** The day after the given moment in the zone. */
export function nextDay(timeZone: string, time: number) {
  const startsAt = Date.parse(statisticsDateRange("all", timeZone, new Date(time)).to) + 1;
  return { startsAt, date: dateIn(timeZone, startsAt) };
}
