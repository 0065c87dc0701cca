/*
 * Pins the status wording of claims and the deletion texts, with the clock frozen so that expiry
 * can be tested to the millisecond.
 */
import { getClaimStatus, getMemoryDeletionCopy } from "./memory-copy";

const now = Date.parse("2026-04-12T08:00:00Z");
beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

// The first row has also expired, yet invalid wins. The second expires at exactly the present
// moment, which already counts as expired.
test.each([
  [{ status: "invalid", expiresAt: "2020-01-01T00:00:00Z" }, true, "Inactive"],
  [{ status: "active", expiresAt: new Date(now).toISOString() }, false, "Expired"],
  [{ status: "active", expiresAt: "2026-04-13T00:00:00Z" }, true, "Active"],
  [{ status: "of a newer server" }, false, "Saved"],
])("%j with memory on: %j reads %j", (claim, enabled, shown) => {
  expect(getClaimStatus(claim, enabled, "en-US")).toBe(shown);
  // Both kinds of source must agree.
  expect(getClaimStatus(claim, enabled, (_chinese, english) => english ?? "")).toBe(shown);
});

test("a deletion says what stays, in the language that is asked for", () => {
  expect(getMemoryDeletionCopy({ type: "forgetEvent" }, "de-DE").title).toBe(
    "Diese Zusammenfassung löschen?",
  );
  expect(getMemoryDeletionCopy({ type: "clear" }, (chinese) => chinese).title).toBe("清空全部记忆？");
});
