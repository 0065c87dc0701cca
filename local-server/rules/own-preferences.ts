import { type LearningPreferences, newLearnerPreferences } from "../records/learning-preferences";
import { recordsOf } from "../records/per-user";
import type { LearnerContext } from "../trpc";

/** The learner's preferences; a change of time zone comes into force when its time has come. */
export function preferencesOf({ world, user, now }: LearnerContext): LearningPreferences {
  const preferences = recordsOf(world.learningPreferences, user.id, newLearnerPreferences);
  const transition = preferences.timeZoneTransition;
  if (transition && Date.parse(transition.effectiveAt) <= now()) {
    preferences.reviewTimeZone = transition.timeZone;
    preferences.timeZoneTransition = null;
  }
  return preferences;
}
