/*
 * Pins how unknown errors are reduced to a known message key or a usable number of seconds.
 */
import { deletionErrorCode, deletionRetryAfter } from "./account-deletion-error";

// A name in `data` wins over the message, even when it is null. "toString" is refused because only
// the table's own keys count, not inherited ones.
test.each([
  [{ data: { appErrorCode: "CODE_INVALID" }, message: "CODE_EXPIRED" }, "CODE_INVALID"],
  [new Error("ACTIVE_TASKS"), "ACTIVE_TASKS"],
  [{ data: { appErrorCode: null }, message: "CODE_EXPIRED" }, "UNKNOWN"],
  [{ data: { code: "UNAUTHORIZED" }, message: "Sign in first" }, "UNKNOWN"],
  [{ data: { appErrorCode: "code_invalid" } }, "UNKNOWN"],
  [{ data: { appErrorCode: "toString" } }, "UNKNOWN"],
  ["CODE_INVALID", "UNKNOWN"],
  [null, "UNKNOWN"],
])("%j is named %s", (error, code) => {
  expect(deletionErrorCode(error)).toBe(code);
});

test.each([
  [45, 45],
  [0.5, 0.5],
  ["45", 0],
  [-3, 0],
  [Number.POSITIVE_INFINITY, 0],
  [undefined, 0],
])("a wait of %p counts as %d seconds", (retryAfter, seconds) => {
  // Strings, negatives and infinity all become 0, while fractions pass unrounded.
  expect(deletionRetryAfter({ data: { retryAfter } })).toBe(seconds);
});
