/*
 * Checks which learning day a moment belongs to and when the next one starts, on ordinary days and
 * around clock changes.
 */
import { learningDay, nextDay } from "./time-zones";

// The first two rows lie one second apart, on either side of 04:00. In the first Berlin row the
// next day starts after five hours, not six.
test.each([
  ["Asia/Shanghai", "2026-04-02T03:59:59+08:00", "2026-04-01", "2026-04-02T04:00:00+08:00"],
  ["Asia/Shanghai", "2026-04-02T04:00:00+08:00", "2026-04-02", "2026-04-03T04:00:00+08:00"],
  ["Asia/Shanghai", "2026-04-02T23:00:00+08:00", "2026-04-02", "2026-04-03T04:00:00+08:00"],
  // The clocks go from 02:00 to 03:00, and back in autumn: the day begins at 04:00 on both.
  ["Europe/Berlin", "2026-03-28T22:00:00+01:00", "2026-03-28", "2026-03-29T04:00:00+02:00"],
  ["Europe/Berlin", "2026-03-30T00:30:00+02:00", "2026-03-29", "2026-03-30T04:00:00+02:00"],
  ["Europe/Berlin", "2026-10-25T03:30:00+01:00", "2026-10-24", "2026-10-25T04:00:00+01:00"],
])("in %s, %s belongs to %s", (timeZone, moment, date, next) => {
  const time = Date.parse(moment);
  expect(learningDay(timeZone, time)).toBe(date);
  expect(nextDay(timeZone, time).startsAt).toBe(Date.parse(next));
});
