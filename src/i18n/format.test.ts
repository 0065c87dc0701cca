/*
 * Pins down the exact texts that the formatters write for each interface language, for numbers,
 * shares, prices and moments. Two tests spy on Intl to reach what a test machine would not show: a
 * device without Chinese dates, and the tag that is asked for. Formatters are kept from test to
 * test, so the spies depend on which options earlier tests have used.
 */
import { supportedLanguages } from "@/model/app-language";
import { momentText, numberText, percentText, priceText } from "./format";

/** The space before "PM" or "%" differs between versions of the platform. */
const plain = (text?: string) => text?.replace(/\s/g, " ");

test("numbers follow the interface language", () => {
  const written = supportedLanguages.map((language) =>
    [
      numberText(159223.5, language),
      numberText(1000, language, 3),
      percentText(0.875, language, 1),
      priceText(5.8, "USD", language),
    ].map(plain),
  );
  // Keyed by language, so that a failure names the language that differs. Hindi groups by two
  // digits above the last three, hence 1,59,223.5.
  expect(Object.fromEntries(supportedLanguages.map((language, at) => [language, written[at]]))).toEqual({
    "en-US": ["159,223.5", "1,000.000", "87.5%", "$5.80"],
    "zh-CN": ["159,223.5", "1,000.000", "87.5%", "$5.80"],
    "ja-JP": ["159,223.5", "1,000.000", "87.5%", "$5.80"],
    "ko-KR": ["159,223.5", "1,000.000", "87.5%", "$5.80"],
    "de-DE": ["159.223,5", "1.000,000", "87,5 %", "5,80 $"],
    "hi-IN": ["1,59,223.5", "1,000.000", "87.5%", "$5.80"],
  });
});

/**
 * Built from local parts (month 2 is March), so the expected texts hold in whatever time zone the
 * tests run.
 */
const evening = new Date(2025, 2, 7, 21, 40);

test.each([
  [evening, "en-US", "recent", "Mar 7, 9:40 PM"],
  [evening.toISOString(), "en-US", "moment", "Mar 7, 2025, 9:40 PM"],
  [evening.getTime(), "zh-CN", "moment", "2025年3月7日 21:40"],
  [evening, "de-DE", "moment", "7. März 2025, 21:40"],
  // A day is the same day in every time zone.
  ["2026-04-12", "en-US", "day", "4/12"],
  ["2026-04-12", "de-DE", "day", "12.4."],
  ["2026-04", "de-DE", "month", "04/2026"],
  ["", "en-US", "moment", undefined],
  [0, "en-US", "moment", undefined],
  ["yesterday", "en-US", "moment", undefined],
] as const)("%s in %s as a %s: %s", (value, language, style, shown) => {
  expect(plain(momentText(value, language, style))).toBe(shown);
});

test("writes Chinese dates by hand where the device has none", () => {
  // The spy sits on the prototype, so it also reaches formatters kept from earlier tests.
  const resolved = jest.spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions");
  resolved.mockReturnValue({ locale: "en-US" } as Intl.ResolvedDateTimeFormatOptions);
  // The hour stays unpadded, the minutes take two digits.
  expect(momentText(new Date(2025, 11, 1, 8, 0), "zh-CN", "recent")).toBe("12月1日 8:00");
  expect(momentText(evening, "zh-CN")).toBe("2025年3月7日 21:40");
  resolved.mockRestore();
});

test("asks for Chinese in the only way that Android understands", () => {
  const asked = jest.spyOn(Intl, "NumberFormat");
  // No other test here asks for five decimals, so the first call must make a formatter and the
  // second finds it kept: one recorded call in all.
  numberText(7, "zh-CN", 5);
  numberText(8, "zh-CN", 5);
  expect(asked.mock.calls.map(([tag]) => tag)).toEqual(["zh"]);
  asked.mockRestore();
});
