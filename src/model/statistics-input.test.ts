import { statisticsDateRange } from "./statistics-input";

test.each([
  // 7 March, 23:30 in Shanghai.
  ["7d", "Asia/Shanghai", "2026-03-07T15:30Z", "2026-02-28T16:00:00.000Z", "2026-03-07T15:59:59.999Z"],
  // The clock went forward within these days, so they are an hour shorter.
  ["7d", " America/New_York ", "2026-03-10T12:00Z", "2026-03-04T05:00:00.000Z", "2026-03-11T03:59:59.999Z"],
  ["30d", "Asia/Kathmandu", "2026-01-10T00:00Z", "2025-12-11T18:15:00.000Z", "2026-01-10T18:14:59.999Z"],
  // Days that begin at one o'clock, midnight being skipped: west and east of Greenwich.
  ["7d", "America/Sao_Paulo", "2018-11-10T12:00Z", "2018-11-04T03:00:00.000Z", "2018-11-11T01:59:59.999Z"],
  ["7d", "Africa/Cairo", "2026-04-30T12:00Z", "2026-04-23T22:00:00.000Z", "2026-04-30T20:59:59.999Z"],
  // A day with two midnights begins at the first one.
  ["7d", "America/Havana", "2026-11-07T12:00Z", "2026-11-01T04:00:00.000Z", "2026-11-08T04:59:59.999Z"],
] as const)("%s in %s at %s", (range, zone, now, from, to) => {
  expect(statisticsDateRange(range, zone, new Date(now))).toEqual({ range, timeZone: zone.trim(), from, to });
});

test("all time has no beginning, and a zone must exist", () => {
  const now = new Date("2026-03-07T12:00Z");
  expect(statisticsDateRange("all", "UTC", now)).toEqual({
    range: "all",
    timeZone: "UTC",
    to: "2026-03-07T23:59:59.999Z",
  });
  expect(() => statisticsDateRange("all", "Mars/Base", now)).toThrow("Invalid IANA time zone");
});
