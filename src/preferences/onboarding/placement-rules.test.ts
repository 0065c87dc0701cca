/*
 * Checks which wordbook the placement step shows as chosen, and which material levels it suggests.
 * The wordbook cases share one set of defaults, and each row overrides what matters to it, so the
 * rows together show which rule wins over which. The second test sets the same saved levels
 * against a matching, a different and an unsure answer.
 */
import type { OnboardingProgress } from "./onboarding-progress";
import { chosenBookKey, type PlacementBooks, suggestedLevels } from "./placement-rules";

/**
 * B2 and C2 have no book here, which the rows on a level without a book rely on.
 */
const books = (["cefr-a1", "cefr-b1", "ielts"] as const).map((key) => ({ key, label: key, total: 1 }));
const studiesIelts: PlacementBooks = { books, current: "ielts" };
const studiesNothing: PlacementBooks = { books, current: null };
/**
 * The server's recommendation is the same in each case, so "cefr-a1" in a result shows that it was
 * followed.
 */
const progress = (phase: string, assessment = {}): OnboardingProgress => ({
  revision: 5,
  state: { phase, assessment },
  recommendedWordbookKey: "cefr-a1",
});
const manual = progress("manual-level");

test.each([
  ["a pick wins", { pick: null, progress: manual, level: "B1" }, null],
  ["the level as before keeps the book", { progress: manual, level: "B2" }, "ielts"],
  ["a new level brings its book", { progress: manual, level: "B1" }, "cefr-b1"],
  ["a level without a book changes nothing", { progress: manual, level: "C2" }, "ielts"],
  ["an unsure learner gets the server's", { progress: manual, level: null }, "cefr-a1"],
  ["so does who took the test", { progress: progress("assessment-book"), level: "B2" }, "cefr-a1"],
  ["the result shows the book studied", { progress: progress("result"), level: "B1" }, "ielts"],
  [
    "the result shows that none was wanted",
    { progress: progress("result", { selectedWordbookKey: null }), level: "B1" },
    null,
  ],
  ["no book yet", { progress: manual, level: "B2", offer: studiesNothing }, null],
] as const)("the wordbook: %s", (_, choice, expected) => {
  // The row is spread last and so wins over the defaults. A pick of null survives this as "no
  // book", while undefined means that nothing was tapped.
  expect(chosenBookKey({ pick: undefined, savedLevel: "B2", offer: studiesIelts, ...choice })).toBe(expected);
});

test("levels chosen by hand hold for the level at which they were chosen", () => {
  const saved = {
    currentCefrLevel: "B1",
    recommendedCefrLevels: ["A1"],
    recommendedCefrLevelsCustomized: true,
  } as const;
  // The copy turns the readonly list of the constant into a mutable one, as the parameter's type
  // asks.
  const own = { ...saved, recommendedCefrLevels: [...saved.recommendedCefrLevels] };
  expect(suggestedLevels("B1", own)).toEqual(["A1"]);
  expect(suggestedLevels("C2", own)).toEqual(["C2"]);
  expect(suggestedLevels(null, own)).toEqual([]);
});
