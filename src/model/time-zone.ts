import { z } from "zod";

// Making one takes the platform far longer than using it.
const clocks = new Map<string, Intl.DateTimeFormat>();

/** Throws when the platform does not know the zone. */
function clockOf(timeZone: string) {
  const known = clocks.get(timeZone);
  if (known) return known;
  const clock = new Intl.DateTimeFormat("en-US", {
    timeZone,
    hourCycle: "h23",
    year: "numeric",
    month: "numeric",
    day: "numeric",
    hour: "numeric",
    minute: "numeric",
    second: "numeric",
  });
  clocks.set(timeZone, clock);
  return clock;
}

/** What a clock in the zone shows, written as if it were a time in UTC. */
export function wallClock(time: number, timeZone: string) {
  const text = clockOf(timeZone).format(time);
  const [month = 1, day, year = 0, hour = 0, ...rest] = (text.match(/\d+/g) ?? []).map(Number);
  // An iPhone that is set to twelve hours may insist on them.
  const [half] = /[AP]M/i.exec(text) ?? [];
  const hours = half ? (hour % 12) + (/p/i.test(half) ? 12 : 0) : hour;
  return Date.UTC(year, month - 1, day, hours, ...rest);
}

function isTimeZone(name: string) {
  try {
    return Boolean(clockOf(name));
  } catch {
    return false;
  }
}

/** The platform's own date formatter decides: it is what has to understand the zone later. */
export const timeZoneSchema = z
  .string()
  .refine((name) => name.length <= 100 && isTimeZone(name), "Invalid IANA time zone");
