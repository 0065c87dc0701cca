/*
 * Checks that wallClock reads a formatter forced to twelve hours correctly, at midnight and noon
 * as well.
 */
import { wallClock } from "./time-zone";

test.each([
  [0, "2026-01-01T09:00:00Z"],
  [3, "2026-01-01T12:00:00Z"],
  [15, "2026-01-02T00:00:00Z"],
  [6, "2026-01-01T15:00:00Z"],
])("the clock in Tokyo is read in twelve hours, too (%i o'clock in London)", (hour, shown) => {
  // Taken before the spy is set, so that the mock calls the real formatter and not itself.
  const { DateTimeFormat } = Intl;
  const twelveHours = jest
    .spyOn(Intl, "DateTimeFormat")
    .mockImplementation((language, options) => DateTimeFormat(language, { ...options, hourCycle: "h12" }));
  const clock = wallClock(Date.UTC(2026, 0, 1, hour), "Asia/Tokyo");
  twelveHours.mockRestore();
  expect(clock).toBe(Date.parse(shown));
});
