/*
 * Checks the wording of history dates by language and year, and that unusable values give
 * undefined.
 */
import { formatHistoryDate } from "./history-date";

/**
 * Months count from 0, so 2 is March. The parts are local time, so 21:40 holds in any time zone.
 */
const march = new Date(2025, 2, 7, 21, 40);

test.each([
  [march, "en-US", false, "Mar 7, 9:40 PM"],
  [march.getTime(), "en-US", true, "Mar 7, 2025, 9:40 PM"],
  [march.toISOString(), "zh-CN", true, "2025年3月7日 21:40"],
  ["", "en-US", false, undefined],
  [0, "en-US", false, undefined],
  [undefined, "en-US", false, undefined],
  ["yesterday", "en-US", false, undefined],
])("%s in %s, with its year: %s", (value, language, withYear, shown) => {
  // Intl may put a narrow no-break space before PM; any white space counts as a plain one here.
  expect(formatHistoryDate(value, language, withYear)?.replace(/\s/g, " ")).toBe(shown);
});

test("writes Chinese dates by hand where the device has none", () => {
  const resolved = jest.spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions");
  // Poses as a device that answers a request for Chinese with English.
  resolved.mockReturnValue({ locale: "en-US" } as Intl.ResolvedDateTimeFormatOptions);
  expect(formatHistoryDate(new Date(2025, 11, 1, 8, 0), "zh-CN")).toBe("12月1日 8:00");
  expect(formatHistoryDate(march, "zh-CN", true)).toBe("2025年3月7日 21:40");
  resolved.mockRestore();
});
