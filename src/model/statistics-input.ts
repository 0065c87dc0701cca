import { z } from "zod";
import { timeZoneSchema, wallClock } from "./time-zone";

export type StatisticsRange = "7d" | "30d" | "all";

export type StatisticsInput = { range: StatisticsRange; timeZone: string; to: string; from?: string };

/** For zone names that may come with blanks around them. */
export const trimmedTimeZoneSchema = z.string().trim().pipe(timeZoneSchema);

export const deviceTimeZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone || undefined;

export const statisticsInput = (range: StatisticsRange = "30d", now = new Date()) =>
  statisticsDateRange(range, deviceTimeZone() ?? "UTC", now);

/** The period's days by the calendar of the zone: "7d" is today and the six days before it. */
export function statisticsDateRange(range: StatisticsRange, zone: string, now: Date): StatisticsInput {
  const timeZone = trimmedTimeZoneSchema.parse(zone);
  const startOfDay = (daysFromToday: number) => startOfZonedDay(now, timeZone, daysFromToday);
  const to = new Date(startOfDay(1) - 1).toISOString();
  if (range === "all") return { range, timeZone, to };
  return { range, timeZone, to, from: new Date(startOfDay(range === "7d" ? -6 : -29)).toISOString() };
}

const hour = 3_600_000;

/** The first moment of a day. On some days of a clock change that is not midnight, or midnight comes twice. */
function startOfZonedDay(now: Date, timeZone: string, daysFromToday: number) {
  const today = new Date(wallClock(now.getTime(), timeZone));
  const midnight = Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate() + daysFromToday);
  const byOffsetAt = (time: number) => midnight - (wallClock(time, timeZone) - time);
  const early = byOffsetAt(midnight - 24 * hour);
  const late = byOffsetAt(midnight + 24 * hour);
  const isMidnight = (time: number) => wallClock(time, timeZone) === midnight;
  return !isMidnight(early) && isMidnight(late) ? late : early;
}
