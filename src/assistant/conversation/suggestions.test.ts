/*
 * Checks how a place is named and which first questions are chosen, in which order. The fake `t`
 * returns the key without its prefix, followed by the values that aren't empty, so an expected
 * string shows both what was asked for and with what.
 */
import type { TFunction } from "i18next";
import { defaultSyncedClientSettings } from "@/preferences/client-settings-record";
import { defaultZavTools } from "@/preferences/zav-tools";
import { buildZavSuggestions, suggestionPositionLabel } from "./suggestions";

/** Shows which text was asked for, and with what. */
const t = ((key: string, values?: object) =>
  [key.replace("zav.suggestions.", ""), ...Object.values(values ?? {}).filter(Boolean)].join(
    " ",
  )) as unknown as TFunction;

// 4503.9 is cut to 4503 seconds, which is 75 × 60 + 3. The first row has a time as well as a page,
// to show which of them wins.
test.each([
  ["a page before all else", { pageNumber: 7, currentTime: 3 }, "page 7"],
  ["a time in minutes, also beyond an hour", { currentTime: 4503.9 }, "time 75:03"],
  ["the very beginning", { currentTime: 0.5, excerpt: "Hello" }, "time 0:00"],
  ["a section, counted from one", { sectionIndex: 0 }, "section 1"],
  ["a text without a place", { excerpt: "Hello" }, "selection"],
  ["nothing", undefined, undefined],
])("a place is called by %s", (_, position, expected) => {
  expect(suggestionPositionLabel(t, position)).toBe(expected);
});

test("first questions quote what the learner has before them, and fit it on a button", () => {
  // Longer than the 80 characters a label may quote, while the prompt must keep all 100. The
  // blanks put around it must be gone from both.
  const excerpt = "a".repeat(100);
  const [first] = buildZavSuggestions({
    t,
    context: { type: "document", id: "doc" },
    settings: defaultSyncedClientSettings,
    snapshot: { position: { sectionIndex: 2, excerpt: ` ${excerpt} ` }, hasText: true },
  });
  expect(first).toMatchObject({
    label: `selectionMeaning ${"a".repeat(80)}…`,
    prompt: `selectionMeaning ${excerpt}`,
    positionLabel: "section 3",
  });
});

/**
 * Switches off the two tools that general questions depend on.
 */
const off = { ...defaultZavTools, getLearningProgress: false, searchMaterials: false };
const profile = {
  currentCefrLevel: "B1" as const,
  interestTags: ["travel" as const],
  dailyLearningMinutes: 15 as const,
};

// In the first row the four personal questions use up the limit, so no general one appears. The
// second passes a profile that the setting forbids, and the third a recent title that the missing
// tool forbids: neither may show.
test.each([
  [
    "all that is known of the learner",
    {},
    profile,
    "recent Bus|level B1|interest contentTags.travel|duration 15",
  ],
  [
    "material, without a profile",
    { zavUseLearningProfile: false },
    profile,
    "recent Bus|findMaterial|generalPractice|generalPolish",
  ],
  [
    "what anyone may ask, where the assistant may look at nothing",
    { zavTools: off },
    undefined,
    "generalPractice|generalPolish|generalExplain|generalPlan",
  ],
])("a general conversation begins with %s", (_, settings, known, expected) => {
  const suggestions = buildZavSuggestions({
    t,
    context: { type: "general" },
    profile: known,
    recentTitle: "Bus",
    snapshot: { position: undefined, hasText: false },
    settings: { ...defaultSyncedClientSettings, ...settings },
  });
  expect(suggestions.map(({ prompt }) => prompt).join("|")).toBe(expected);
  expect(suggestions.every(({ position }) => position === undefined)).toBe(true);
});
