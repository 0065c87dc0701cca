/*
 * Checks that eight digits, as number or text, and the long lowercase form pass unchanged, while
 * near misses give undefined.
 */
import { parseReferralCode } from "./referral-code";

const long = `ref_${"0a".repeat(16)}`;

test.each([
  [12345678, "12345678"],
  ["12345678", "12345678"],
  [long, long],
  [1234567, undefined],
  ["123456789", undefined],
  [long.toUpperCase(), undefined],
  [`${long}0`, undefined],
  [["12345678"], undefined],
])("%j is read as %s", (value, expected) => {
  expect(parseReferralCode(value)).toBe(expected);
});
