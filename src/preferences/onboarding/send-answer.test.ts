/*
 * Checks what becomes of an answer whose reply never arrives, by what the server turns out to hold
 * afterwards. Each case sends for revision 3 and varies the revision and the goal that are read
 * back.
 */
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { OnboardingProgress } from "./onboarding-progress";
import { sendAnswer } from "./send-answer";

/**
 * One shared error object, so that toBe can prove the first error is passed on, not a new one.
 */
const lost = new TypeError("Failed to fetch");
const work = { type: "interests", primaryLearningGoal: "work", interestTags: ["food"] };
const reply = (revision: number): OnboardingProgress => ({ revision, state: { phase: "time" } });

/** The answer fails on the way; afterwards the server is at a revision and has a goal. */
const sendTo = (revision: number, primaryLearningGoal: string) =>
  sendAnswer(
    {
      advance: () => Promise.reject(lost),
      read: async () => ({
        progress: reply(revision),
        preferences: { primaryLearningGoal, interestTags: ["food"] } as LearningPreferencesSnapshot,
      }),
    },
    3,
    work,
  );

test("an answer has failed only if the server doesn't have it", async () => {
  // Revision 4 is past 3 and the goal matches, so the answer counts as saved; at 3 the server
  // hasn't moved.
  await expect(sendTo(4, "work")).resolves.toEqual(reply(4));
  await expect(sendTo(3, "work")).rejects.toBe(lost);
  // Another device has answered otherwise.
  await expect(sendTo(4, "exam")).rejects.toBe(lost);
  // When the read fails as well, its "offline" error must not hide the first one.
  const away = { advance: () => Promise.reject(lost), read: () => Promise.reject(new Error("offline")) };
  await expect(sendAnswer(away, 3, work)).rejects.toBe(lost);
});
