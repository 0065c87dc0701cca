/*
 * Compares the worded wait with what Intl.NumberFormat writes, in every supported language.
 */
import { supportedLanguages } from "@/model/app-language";
import { formatAuthDeliveryRetryAfter } from "./login-wait";

// Units change after 60 seconds but already at 3600, and parts round up: 61 seconds give 2
// minutes.
test.each([
  [0.2, 1, "second"],
  [60, 60, "second"],
  [61, 2, "minute"],
  [3599, 60, "minute"],
  [3600, 1, "hour"],
  [3601, 2, "hour"],
  [86_400, 24, "hour"],
])(
  "a wait of %d seconds is shown as %d %s, worded like the standard's long units",
  (seconds, count, unit) => {
    for (const locale of supportedLanguages) {
      const standard = new Intl.NumberFormat(locale, { style: "unit", unit, unitDisplay: "long" });
      expect(formatAuthDeliveryRetryAfter(seconds, locale)).toBe(standard.format(count));
    }
  },
);
