/*
 * Computes a learner's review statistics: the cards due on coming days, the share remembered in
 * the last four weeks and the spread of intervals. Saved cards in the learning state feed the
 * forecast and the intervals, while the log of answers feeds the retention. Times become learning
 * days in the learner's time zone first, and these day strings are compared as text, so they must
 * sort by date.
 */
import type { LearningPreferences } from "../records/learning-preferences";
import type { ReviewRecords } from "../records/review";
import type { LearnerContext } from "../trpc";
import { type NoteCard, reviewOf, savedCards } from "./review-cards";
import { targetRetention } from "./scheduling";
import { dateAfter, learningDay, nextDay } from "./time-zones";

const weeks = 4;
/**
 * With fewer reviews the rate is null: 18 remembered of 19 gives null, 18 of 20 gives 0.9.
 */
const fewestReviews = 20;

/**
 * Upper bounds have to rise, as the first one that fits wins: 8 days passes over 7 and lands in
 * "8-30".
 */
const intervalKeys = [
  ["1-7", 7],
  ["8-30", 30],
  ["31-90", 90],
  ["90+", Number.POSITIVE_INFINITY],
] as const;

function intervalKey({ schedule: { dueKind, memory } }: NoteCard) {
  if (dueKind === "minute") return "short";
  // A card without memory counts as 0 days and so falls into "1-7".
  const days = memory?.data.card.scheduled_days ?? 0;
  return intervalKeys.find(([, longest]) => days <= longest)?.[0];
}

type Answers = ReviewRecords["answers"];

/** A card's first review of a day tells whether it was remembered. */
function firstReviews(answers: Answers, dateOf: (time: number) => string) {
  const reviews = answers.filter(({ kind }) => kind === "review");
  // A Map keeps the last value set for a key, so going backwards leaves the earliest answer per
  // card and day, given a log that runs oldest first. The filter above made a new array, so
  // reversing it leaves the record alone.
  const first = new Map(
    reviews.reverse().map((answer) => [`${answer.card} ${dateOf(Date.parse(answer.at))}`, answer]),
  );
  return [...first.values()];
}

function retentionOf(answers: Answers) {
  const remembered = answers.filter(({ rating }) => rating > 1).length;
  const total = answers.length;
  return { remembered, total, rate: total >= fewestReviews ? remembered / total : null };
}

/** What the scheduler knows about the learner's memory. */
export function fsrsStatistics(context: LearnerContext, preferences: LearningPreferences, days: number) {
  const now = context.now();
  const { reviewTimeZone, dailyReviewCards } = preferences;
  const dateOf = (time: number) => learningDay(reviewTimeZone, time);
  const learning = savedCards(context).filter(({ note }) => note.learningStatus === "learning");
  const dueDays = learning.flatMap(({ note }) =>
    note.nextReviewAt ? dateOf(Date.parse(note.nextReviewAt)) : [],
  );

  const reviews = firstReviews(reviewOf(context).answers, dateOf);
  const period = (fromDay: string, toDay: string) => {
    const inPeriod = reviews.filter(({ at }) => {
      const date = dateOf(Date.parse(at));
      return date >= fromDay && date <= toDay;
    });
    return { fromDay, toDay, ...retentionOf(inPeriod) };
  };
  const today = dateOf(now);
  const daysAgo = (count: number) => dateAfter(today, -count);
  const { remembered: _, ...retention } = period(daysAgo(weeks * 7 - 1), daysAgo(0));
  // Week starts are 27, 20, 13 and 6 days ago, oldest first, and the last week ends today.
  return {
    due: Array.from({ length: days }, (_, index) => dateAfter(today, index)).map((date) => ({
      day: date,
      count: dueDays.filter((due) => due === date).length,
    })),
    overdue: dueDays.filter((due) => due < today).length,
    dailyReviewCards,
    targetRetention,
    retention: {
      ...retention,
      weeks: Array.from({ length: weeks }, (_, index) => (weeks - index) * 7 - 1).map((first) =>
        period(daysAgo(first), daysAgo(first - 6)),
      ),
    },
    intervals: ["short", ...intervalKeys.map(([key]) => key)].map((key) => ({
      key,
      count: learning.filter((card) => intervalKey(card) === key).length,
    })),
    resetAt: new Date(nextDay(reviewTimeZone, now).startsAt).toISOString(),
    asOf: new Date(now).toISOString(),
  };
}
