/*
 * Checks how learning preferences pass from the server's reply to a snapshot, from there to the
 * onboarding draft, and back as an update. The schemas do more than refuse: they fill in defaults,
 * drop repeated tags and sort levels, so several tests compare the parsed value with a different
 * input. The snapshot and draft tests start from one shared reply and spread their change over a
 * copy. Refusals are compared by their full list of messages, so a second, unexpected issue fails
 * a test too.
 */
import {
  learningPreferencesSnapshotSchema,
  learningPreferencesUpdateSchema,
} from "@/model/learning-preferences-records";
import {
  defaultRecommendedCefrLevels,
  learningDifficultiesSchema,
  toggleLearningDifficulty,
} from "@/model/learning-profile";
import {
  draftFromLearningPreferences,
  onboardingDraftKey,
  onboardingDraftSchema,
} from "@/model/onboarding-draft";

/**
 * Gives undefined for a parse that succeeded, so comparing it with a list of messages fails as
 * well when nothing was refused.
 */
const messages = (result: { error?: { issues: { message: string }[] } }) =>
  result.error?.issues.map(({ message }) => message);

/**
 * Lacks the recommended levels and the pronunciation settings, and has one key that the schema
 * does not know. The repeated tag and the four difficulties are there on purpose: the tests below
 * expect two tags and, in the draft, two difficulties.
 */
const reply = {
  primaryLearningGoal: null,
  currentCefrLevel: null,
  interestTags: ["travel", "science", "travel"],
  learningDifficulties: ["undecided", "expression", "consistency", "word_retention"],
  dailyLearningMinutes: null,
  dailyLearningMinutesAnswered: false,
  dailyNewCards: 15,
  showLearningCalendar: true,
  dailyReviewCards: 100,
  ratingMode: "simple",
  reviewTimeZone: "Asia/Shanghai",
  reviewTimeZoneInitialized: true,
  timeZoneTransition: null,
  onboardingStatus: "pending",
  onboardingVersion: 1,
  onboardingCompletedAt: null,
  cefrLevelOptions: ["A1", "A2"],
  options: [10, 20],
  somethingNewer: true,
};

test("a snapshot of an older server gets the defaults of what came later", () => {
  const snapshot = learningPreferencesSnapshotSchema.parse(reply);
  expect(snapshot).toMatchObject({
    interestTags: ["science", "travel"],
    recommendedCefrLevels: [],
    recommendedCefrLevelsCustomized: false,
    studyPronunciation: { display: "both", autoPlay: false, autoPlayAccent: null },
  });
  expect(
    messages(learningPreferencesSnapshotSchema.safeParse({ ...reply, reviewTimeZone: "Mars/Base" })),
  ).toEqual(["Invalid IANA time zone"]);
});

test("a draft tells questions not asked yet from answers that are null", () => {
  // Parses the changed reply first, because a draft is made from a snapshot with its defaults
  // filled in, not from the raw reply.
  const draft = (change: object) =>
    draftFromLearningPreferences(learningPreferencesSnapshotSchema.parse({ ...reply, ...change }));
  const fresh = draft({});
  expect([fresh.currentCefrLevel, fresh.dailyLearningMinutes, fresh.primaryLearningGoal]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  // The same two nulls now count as answers: the completed status settles the level, the answered
  // flag the minutes.
  expect(draft({ onboardingStatus: "completed", dailyLearningMinutesAnswered: true })).toMatchObject({
    currentCefrLevel: null,
    dailyLearningMinutes: null,
  });
  // More difficulties than the questionnaire can show must not break the screen that asks.
  expect(fresh.learningDifficulties).toEqual(["expression", "consistency"]);
});

test("a stored draft is checked and found by its account", () => {
  expect(onboardingDraftKey("ann")).toBe("brimvex:onboarding:v1:ann");
  expect(onboardingDraftSchema.parse({ currentCefrLevel: null })).toEqual({
    currentCefrLevel: null,
    step: 0,
  });
  // Three difficulties are refused here, while the draft made from a server reply with four was
  // cut down to two.
  const tooMany = { learningDifficulties: ["expression", "consistency", "word_retention"] };
  expect(onboardingDraftSchema.safeParse(tooMany).success).toBe(false);
});

test("an update holds what it names, levels in their order", () => {
  expect(learningPreferencesUpdateSchema.parse({ recommendedCefrLevels: ["C1", "A2"] })).toEqual({
    recommendedCefrLevels: ["A2", "C1"],
  });
  expect(learningPreferencesUpdateSchema.parse({ currentCefrLevel: null })).toEqual({
    currentCefrLevel: null,
  });
  // A key whose value is undefined names nothing, whereas the null above is a value to be saved.
  expect(messages(learningPreferencesUpdateSchema.safeParse({ ratingMode: undefined }))).toEqual([
    "At least one learning preference is required.",
  ]);
  expect(
    messages(learningPreferencesUpdateSchema.safeParse({ recommendedCefrLevels: ["A2", "A2"] })),
  ).toEqual(["Duplicate CEFR levels are not allowed."]);
});

test.each([
  [["undecided", "expression"], "Undecided cannot be combined with other difficulties"],
  [["expression", "expression"], "Duplicate difficulties are not allowed"],
])("refuses the difficulties %j", (list, message) => {
  expect(messages(learningDifficultiesSchema.safeParse(list))).toEqual([message]);
});

test("a tap keeps to two difficulties, and to one that is undecided", () => {
  // With two chosen, a third tap changes nothing: neither of the earlier choices gives way to it.
  expect(toggleLearningDifficulty(["expression", "consistency"], "unknown_words")).toEqual([
    "expression",
    "consistency",
  ]);
  expect(toggleLearningDifficulty(["undecided"], "expression")).toEqual(["expression"]);
  expect(toggleLearningDifficulty(["expression"], "undecided")).toEqual(["undecided"]);
  expect(toggleLearningDifficulty(["expression", "consistency"], "expression")).toEqual(["consistency"]);
});

test("recommends the own level and the next", () => {
  // The cast lets null and the other levels through the type check. C2 has no next level, so it
  // stands alone, and without a level there is nothing to recommend.
  expect([null, "A1", "C2"].map((level) => defaultRecommendedCefrLevels(level as "A1"))).toEqual([
    [],
    ["A1", "A2"],
    ["C2"],
  ]);
});
