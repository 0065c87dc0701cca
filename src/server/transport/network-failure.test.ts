/*
 * Pins which errors count as an unreachable server. The words of the known runtimes do, also when
 * wrapped by a procedure call; cancellations, timeouts, server refusals and ordinary faults do
 * not.
 */
import { TRPCClientError } from "@trpc/client";
import { isNetworkFailure } from "./network-failure";

/**
 * Carries a server code, which settles the matter before any text is read: even "fetch failed" is
 * then no network failure.
 */
const refused = (message: string) =>
  TRPCClientError.from({ error: { code: -32603, message, data: { code: "INTERNAL_SERVER_ERROR" } } });

// "connection abort" passes because the pattern for giving up wants "aborted". A timeout found
// only in the cause still rules out a match in the outer message.
test.each<[string, unknown, boolean]>([
  ["the phone's runtime", new Error("fetch failed: Unable to resolve host"), true],
  ["a network that Android has just left", new Error("fetch failed: Software caused connection abort"), true],
  ["Chromium", new TypeError("Failed to fetch"), true],
  ["Node", new TypeError("fetch failed", { cause: new Error("connect ECONNREFUSED") }), true],
  ["React Native", new TypeError("Network request failed"), true],
  ["a procedure call without an answer", TRPCClientError.from(new TypeError("Failed to fetch")), true],
  ["a cancelled request on the phone", new Error("fetch failed: The operation was aborted."), false],
  ["a request that took too long", new Error("fetch failed: The request timed out."), false],
  [
    "a connection that took too long",
    new TypeError("fetch failed", { cause: new Error("Connect Timeout Error") }),
    false,
  ],
  ["a server that could not reach another one", refused("fetch failed"), false],
  ["a fault of our own", new TypeError("undefined is not a function"), false],
  ["no error at all", null, false],
])("%s", (_name, error, expected) => {
  expect(isNetworkFailure(error)).toBe(expected);
});

// The same error without a signal counts as a network failure, as the Chromium row shows.
test("whatever an aborted request says, it does not speak of the network", () => {
  expect(isNetworkFailure(new TypeError("Failed to fetch"), AbortSignal.abort())).toBe(false);
});
