import { statisticsDateRange } from "../../src/model/statistics-input";
import { wallClock } from "../../src/model/time-zone";

const hour = 3_600_000;
const day = 24 * hour;

/** The date that a calendar in the zone shows, as 2026-03-07. */
export const dateIn = (timeZone: string, time: number) =>
  new Date(wallClock(time, timeZone)).toISOString().slice(0, 10);

/** Another date, counted by the calendar: days in which the clocks change have 23 or 25 hours. */
export const dateAfter = (date: string, days: number) =>
  new Date(Date.parse(date) + days * day).toISOString().slice(0, 10);

const hourIn = (timeZone: string, time: number) => new Date(wallClock(time, timeZone)).getUTCHours();

const nextMidnight = (timeZone: string, time: number) =>
  Date.parse(statisticsDateRange("all", timeZone, new Date(time)).to) + 1;

/** Around a moment, when learning days begin: at 04:00 by the zone's clock, which is not always 4 hours past midnight. */
const beginnings = (timeZone: string, time: number) =>
  // The shortest day has 23 hours: longer steps could jump over it.
  [time - 46 * hour, time - 23 * hour, time].map((before) => {
    const midnight = nextMidnight(timeZone, before);
    return (
      [3, 4, 5].map((hours) => midnight + hours * hour).find((at) => hourIn(timeZone, at) === 4) ?? midnight
    );
  });

/** The date of the learning day that a moment belongs to; the small hours belong to the evening before. */
export const learningDay = (timeZone: string, time: number) =>
  dateIn(timeZone, Math.max(...beginnings(timeZone, time).filter((at) => at <= time)));

/** The learning day after the given moment. */
export function nextDay(timeZone: string, time: number) {
  const startsAt = Math.min(...beginnings(timeZone, time).filter((at) => at > time));
  return { startsAt, date: dateIn(timeZone, startsAt) };
}
