/*
 * Covers both ways into the return path: checking a value from a link, and building one from the
 * router's pathname, parameters and segments. A refused value gives "/" and does not throw.
 * "/onboardingx" is accepted because the closed names must end at a slash or at the end of the
 * path.
 */
import { onboardingReturnTo, safeOnboardingReturnTo } from "./onboarding-return";

test.each(["/", "/(tabs)", "/review?card=1#top", "/onboardingx"])("%j leads back", (path) => {
  expect(safeOnboardingReturnTo(path)).toBe(path);
});

test.each([
  ["another site", "//example.com"],
  ["another site behind a backslash", "/\\example.com"],
  ["another site behind a tab, which browsers drop", "/\t/example.com"],
  ["a scheme", "javascript:alert(1)"],
  ["onboarding itself", "/onboarding"],
  ["onboarding with a fragment", "/onboarding#x"],
  ["onboarding by a detour", "/review/../onboarding"],
  ["the sign-in screen", "/login?ref=x"],
  ["a list", ["/review"]],
  ["nothing", undefined],
])("%s is no way back", (_, value) => {
  expect(safeOnboardingReturnTo(value)).toBe("/");
});

test("the way back keeps the search, and each value once", () => {
  expect(onboardingReturnTo("/material-search", { q: "red fox", type: "book" }, ["material-search"])).toBe(
    "/material-search?q=red+fox&type=book",
  );
  // "id" and "path" fill the bracketed segments and are left out of the search. The list under
  // "tag" becomes two entries, and the undefined value none.
  expect(
    onboardingReturnTo("/a/7/b/c", { id: "7", path: ["b", "c"], tag: ["x", "y"], none: undefined }, [
      "a",
      "[id]",
      "[...path]",
    ]),
  ).toBe("/a/7/b/c?tag=x&tag=y");
});
