import { z } from "zod";

function isTimeZone(name: string) {
  try {
    new Intl.DateTimeFormat("en-US", { timeZone: name });
    return true;
  } catch {
    return false;
  }
}

/** The platform's own date formatter decides: it is what has to understand the zone later. */
export const timeZoneSchema = z
  .string()
  .refine((name) => name.length <= 100 && isTimeZone(name), "Invalid IANA time zone");
