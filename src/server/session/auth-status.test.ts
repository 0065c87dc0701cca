/*
 * Checks that session cookies are recognised by their exact, case-sensitive name, even when the
 * value is empty.
 */
import { platformStoredSessionMayExist } from "./auth-status";

test.each([
  ["locale=de; better-auth.session_token=abc", true],
  [" __Secure-better-auth.session_token=", true],
  ["better-auth.session_token_old=abc", false],
  ["Better-Auth.session_token=abc", false],
  ["", false],
])("%j may hold a session: %s", (cookie, expected) => {
  expect(platformStoredSessionMayExist(cookie)).toBe(expected);
});
