/*
 * Checks how typed addresses and invitation links are read. Accepted numbers come out in one form
 * with +86, e-mail addresses in lower case, and everything else as undefined.
 */
import {
  loginReferralFromUrl,
  normalizeLoginIdentifier,
  normalizePasswordIdentifier,
} from "./login-identifier";

const mobile = "+8613800138000";

// "12800138000" fails because the digit after the leading 1 must be 3 to 9. "008613800138000" does
// not count as having a country code, so it gets a second +86 and becomes too long.
test.each([
  ["phone", "138 0013-8000", mobile],
  ["phone", " (138) 00138000 ", mobile],
  ["phone", "8613800138000", mobile],
  ["phone", "+86 138-0013-8000", mobile],
  ["phone", "12800138000", undefined],
  ["phone", "1380013800", undefined],
  ["phone", "008613800138000", undefined],
  ["phone", "+1 415 555 0100", undefined],
  ["phone", "", undefined],
  ["email", " Learner@Example.COM ", "learner@example.com"],
  ["email", "learner@example", undefined],
  ["email", "learner@example.", undefined],
  ["email", "a@b@example.com", undefined],
  ["email", "a b@example.com", undefined],
] as const)("a code for the %s %j goes to %j", (method, value, identifier) => {
  expect(normalizeLoginIdentifier({ method, value })).toBe(identifier);
});

test.each([
  [" 138 0013 8000 ", mobile],
  ["+86 (138) 0013-8000", mobile],
  ["Learner@Example.com", "learner@example.com"],
  ["13800138000@example.com", "13800138000@example.com"],
  ["learner", undefined],
  ["12345", undefined],
])("%j signs in with a password as %j", (text, identifier) => {
  expect(normalizePasswordIdentifier(text)).toBe(identifier);
});

// A ref after "#" is not read, and a slash between "login" and "?" makes the link unknown.
test.each([
  ["brimvex://login?utm_source=poster&ref=12345678#ref=1", "12345678"],
  ["brimvex:///login?ref=ref_0123456789abcdef0123456789abcdef", "ref_0123456789abcdef0123456789abcdef"],
  ["brimvex://login?ref=1234567", undefined],
  ["brimvex://login/?ref=12345678", undefined],
  ["brimvex://login?", undefined],
  ["https://login?ref=12345678", undefined],
  [null, undefined],
])("the link %j carries the invitation %j", (url, code) => {
  expect(loginReferralFromUrl(url)).toBe(code);
});
