import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { OnboardingProgress } from "./onboarding-progress";

/** What the server has now. */
type Saved = { progress: OnboardingProgress; preferences: LearningPreferencesSnapshot };
type Answer = { type: string; [field: string]: unknown };

type Road<Action> = {
  advance: (answer: { revision: number; action: Action }) => Promise<OnboardingProgress>;
  read: () => Promise<Saved>;
};

/** Whether each answer that can be read again is the one given. */
function holdsAnswer({ progress, preferences }: Saved, action: Answer) {
  const { vocabularyLevel: level, vocabularyBand: band, consent } = progress.state.assessment ?? {};
  // These come back in their own order, and filled in where the answer left them to the server.
  const { recommendedCefrLevels: _, ...profile } = preferences;
  const saved: Record<string, unknown> = { ...profile, level, band, consent };
  return Object.entries(action).every(
    ([field, value]) => !(field in saved) || JSON.stringify(saved[field]) === JSON.stringify(value),
  );
}

/**
 * Sends an answer for the state on which it was given. A reply may get lost after the answer was saved, and the next
 * try, by the learner or by the network itself, is refused because the server has moved on. So what counts is what the
 * server has, and only an answer that is not there has failed.
 */
export async function sendAnswer<Action extends Answer>(
  { advance, read }: Road<Action>,
  revision: number,
  action: Action,
) {
  try {
    return await advance({ revision, action });
  } catch (error) {
    const saved = await read().catch(() => undefined);
    if (saved && saved.progress.revision > revision && holdsAnswer(saved, action)) return saved.progress;
    throw error;
  }
}
