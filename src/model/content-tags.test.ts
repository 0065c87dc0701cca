/*
 * Checks the tag rules from normalising single lists up to combining two of them. The inputs
 * repeat tags or stand out of canonical order in places, so the expected arrays pin order and
 * distinctness as well as membership. The list `five` sits exactly at the limit and is the
 * boundary case for toggling, disabling and parsing.
 */
import {
  contentTagAssignmentSchema,
  contentTagListSchema,
  contentTags,
  getContentTagAssignmentIssues,
  isContentTag,
  isContentTagAssignmentOptionDisabled,
  mergeContentTagAssignments,
  normalizeContentTags,
  reconcileContentTagAssignment,
  toggleContentInterestTag,
  toggleContentTagAssignment,
} from "./content-tags";

const five = ["technology", "business", "science", "culture", "travel"];

test("normalised lists hold each tag once, in canonical order, and no stray value", () => {
  expect(normalizeContentTags(["talk", "ai", "talk"])).toEqual(["ai", "talk"]);
  // The look-up is exact, so a tag in other letter case counts as a stray value.
  expect(() => normalizeContentTags(["ai", "AI"])).toThrow("Unknown content tag: AI");
  expect(isContentTag("toString")).toBe(false);
});

test("an item takes five tags at most, a learner's interests any number", () => {
  expect(toggleContentTagAssignment(five, "food")).toEqual(five);
  expect(isContentTagAssignmentOptionDisabled(five, "food")).toBe(true);
  expect(isContentTagAssignmentOptionDisabled(five, "travel")).toBe(false);
  // At the limit a chosen tag can still be taken off.
  expect(toggleContentTagAssignment(five, "travel")).toEqual(five.slice(0, 4));
  expect(isContentTagAssignmentOptionDisabled(five.slice(0, 4), "food")).toBe(false);
  expect(toggleContentInterestTag(contentTags.slice(1), "technology")).toEqual(contentTags);
});

test("a stored list beyond the limit is readable but no valid assignment", () => {
  const seven = [...five, "food", "ai"];
  expect(contentTagListSchema.parse(seven)).toHaveLength(7);
  expect(contentTagAssignmentSchema.safeParse(seven).error?.issues[0]?.message).toBe("Select at most 5 tags");
  // Fourteen entries count as seven, because repeats are dropped before counting.
  expect(getContentTagAssignmentIssues([...seven, ...seven])).toEqual([{ actual: 7, maximum: 5 }]);
  expect(contentTagAssignmentSchema.parse([...five, ...five])).toEqual(five);
  expect(toggleContentTagAssignment(seven, "food")).toHaveLength(6);
});

test("proposed and required tags fill what the limit leaves free", () => {
  // "science" leaves four places, which the first four proposals take; "music" finds none.
  expect(mergeContentTagAssignments(["science"], ["story", "ai", "travel", "news", "music"])).toEqual([
    "science",
    "travel",
    "ai",
    "news",
    "story",
  ]);
  expect(reconcileContentTagAssignment(["ai", "food"], ["music", "ai"])).toEqual(["ai", "music"]);
});
