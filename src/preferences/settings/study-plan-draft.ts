import { cardCount } from "@/model/card-count";
import {
  type LearningPreferencesSnapshot,
  learningPreferencesUpdateSchema,
} from "@/model/learning-preferences-records";
import type { StudyPronunciation } from "@/model/pronunciation";

/** What the learner is editing; the counts are texts until they are saved. */
export type StudyPlanDraft = Pick<
  LearningPreferencesSnapshot,
  "ratingMode" | "reviewTimeZone" | "showLearningCalendar"
> & { dailyNewCards: string; dailyReviewCards: string };

export const draftFor = (snapshot: LearningPreferencesSnapshot): StudyPlanDraft => ({
  dailyNewCards: String(snapshot.dailyNewCards),
  dailyReviewCards: String(snapshot.dailyReviewCards),
  ratingMode: snapshot.ratingMode,
  // The zone that is to come is what the learner chose last.
  reviewTimeZone: snapshot.timeZoneTransition?.timeZone ?? snapshot.reviewTimeZone,
  showLearningCalendar: snapshot.showLearningCalendar,
});

/** Automatic playback of two pronunciations needs to know which one. */
export const isPronunciationIncomplete = ({ autoPlay, display, autoPlayAccent }: StudyPronunciation) =>
  autoPlay && display === "both" && autoPlayAccent === null;

/** The update to send, or nothing when a changed field cannot be saved as it is. */
export const studyPlanUpdate = (
  { dailyNewCards, dailyReviewCards, reviewTimeZone, ...choices }: Partial<StudyPlanDraft>,
  studyPronunciation?: StudyPronunciation,
) =>
  learningPreferencesUpdateSchema.safeParse({
    ...choices,
    dailyNewCards: dailyNewCards === undefined ? undefined : cardCount(dailyNewCards),
    dailyReviewCards: dailyReviewCards === undefined ? undefined : cardCount(dailyReviewCards),
    reviewTimeZone: reviewTimeZone?.trim(),
    studyPronunciation,
  }).data;

/** The zones that most learners want, each once. */
export const quickTimeZones = ({ reviewTimeZone, timeZoneTransition }: LearningPreferencesSnapshot) => [
  ...new Set([
    reviewTimeZone,
    timeZoneTransition?.timeZone ?? reviewTimeZone,
    "Asia/Shanghai",
    "Asia/Tokyo",
    "America/New_York",
    "Europe/London",
    "UTC",
  ]),
];
