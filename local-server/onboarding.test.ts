/** @jest-environment-options { "localServer": true } */
import type { createTRPCClient } from "@trpc/client";
import { placementSamples } from "../src/preferences/onboarding/placement-samples";
import { findWord } from "./dictionary/dictionary";
import type { AppRouter } from "./router";
import { signedIn as signIn } from "./test-learner";

type Client = ReturnType<typeof createTRPCClient<AppRouter>>;
/**
 * Taken from the client's own input type, so the actions in these tests have to fit the router.
 */
type Action = Parameters<Client["onboarding"]["advance"]["mutate"]>[0]["action"];

async function signedIn(email: string) {
  const { api: client } = await signIn(email);
  // Sends the actions one after another, each with the revision that the answer before it brought,
  // because an older revision is refused. Without actions it returns the present progress.
  const answer = async (...actions: Action[]) => {
    let progress = await client.onboarding.progress.query();
    for (const action of actions)
      progress = await client.onboarding.advance.mutate({ revision: progress.revision, action });
    return progress;
  };
  return { client, answer };
}

const interests: Action = {
  type: "interests",
  primaryLearningGoal: "exam",
  interestTags: ["food"],
  learningDifficulties: ["expression"],
};

test("the sample words grow rarer from band to band", () => {
  const bands = Object.values(placementSamples).flatMap((level) => level.map((band) => band.split(" ")));
  // There are 18 bands over all levels, and the set makes a word that is repeated within a band
  // show up as fewer than seven.
  expect(bands.map((words) => new Set(words).size)).toEqual(Array(18).fill(7));
  // Index 3 of seven sorted ranks is the median, so one odd word does not decide: 10, 20, 30, 40,
  // 50, 60, 900 gives 40. A word missing from the dictionary sorts last.
  const ranks = bands.map(
    (words) => words.map((word) => findWord(word)?.rank ?? Number.POSITIVE_INFINITY).sort((a, b) => a - b)[3],
  );
  // Equal medians of neighbouring bands pass; only a fall fails. The bands of all levels form one
  // row, so the order has to hold from level to level too.
  expect(ranks).toEqual([...ranks].sort((a = 0, b = 0) => a - b));
});

test("estimated words are mastered only with consent, and a saved word keeps its status", async () => {
  const { client, answer } = await signedIn("learner@example.com");
  const saved = await client.vocabulary.highlightIndex.query();
  // Goes through the whole onboarding from a restart. The book step refuses consent in both runs,
  // so only the later "result-mastery" action makes them differ.
  async function takeTest(consent: boolean) {
    await answer({ type: "restart" });
    // Who breaks off now isn't led back here.
    expect((await client.wordbooks.learningPreferences.query()).onboardingStatus).toBe("completed");
    // The passage and the estimate are kept from this answer, as the next steps need the passage's
    // id and the caller compares the estimate.
    const { passage, state } = await answer(
      interests,
      { type: "time", dailyLearningMinutes: null, dailyNewCards: 20, dailyReviewCards: 50 },
      { type: "mode", mode: "assessment" },
      { type: "vocabulary", level: "B1", band: 2 },
      { type: "assessment-book", wordbookKey: "cefr-b1", consent: false },
    );
    await answer(
      { type: "reading", passageId: passage?.id ?? "", rating: "not-understood" },
      { type: "view-result" },
      { type: "result-mastery", consent },
      { type: "finish" },
    );
    return {
      estimated: state.assessment.estimatedMastered,
      words: await client.vocabulary.highlightIndex.query(),
    };
  }

  // The run without consent comes first, because the run with consent adds words to the list that
  // this one is compared with.
  expect((await takeTest(false)).words).toEqual(saved);
  expect(await client.wordbooks.learningPreferences.query()).toMatchObject({
    currentCefrLevel: "A2",
    recommendedCefrLevels: ["A2", "B1"],
    dailyNewCards: 20,
  });
  const { estimated, words } = await takeTest(true);
  expect(estimated).toBeGreaterThan(1000);
  // The estimate counts only words that were not saved before, so the two numbers add up. The next
  // check wants each saved entry back unchanged.
  expect(words).toHaveLength(saved.length + estimated);
  expect(words).toEqual(expect.arrayContaining(saved));
});

test("an answer to an older state is refused and changes nothing", async () => {
  const { client, answer } = await signedIn("new@example.com");
  const { revision } = await client.onboarding.progress.query();
  // Moves the state on, which makes the revision read above an old one.
  await answer(interests);
  const late = client.onboarding.advance.mutate({
    revision,
    action: { ...interests, primaryLearningGoal: "work" },
  });
  await expect(late).rejects.toMatchObject({ data: { code: "CONFLICT" } });
  expect(await client.wordbooks.learningPreferences.query()).toMatchObject({ primaryLearningGoal: "exam" });
});
