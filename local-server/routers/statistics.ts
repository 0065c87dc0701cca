/*
 * Turns a learner's notes, review answers and activity records into figures for a dashboard, a
 * calendar of study days and review statistics, and takes in the activity records themselves.
 * Times are stored as instants and become dates only when read, in the time zone the client names,
 * so the same record can fall on different days for different zones. The one mutation keeps a
 * single record per session, which is why sums over the records do not count a session twice.
 */
import { z } from "zod";
import { learningStatuses } from "../../src/model/learning-status";
import { timeZoneSchema } from "../../src/model/time-zone";
import { newNotes, type SavedSentence, type SavedWord } from "../records/notes";
import { recordsOf } from "../records/per-user";
import { fsrsStatistics } from "../rules/fsrs-statistics";
import { preferencesOf } from "../rules/own-preferences";
import { dueNotes, reviewOf } from "../rules/review-cards";
import { dateAfter, dateIn } from "../rules/time-zones";
import { replacesCheckpoint } from "../rules/weigh-progress";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

type Note = SavedWord | SavedSentence;

/**
 * Milliseconds in 24 hours.
 */
const day = 86_400_000;
const notesOf = ({ world, user }: LearnerContext) => recordsOf(world.notes, user.id, newNotes);
const activityOf = ({ world, user }: LearnerContext) => recordsOf(world.activity, user.id, () => []);

/**
 * Goes through the known statuses, not the notes, so a status without notes still gets a row with
 * a total of 0 and the order stays fixed.
 */
const statusCounts = (notes: Note[]) =>
  learningStatuses.map((learningStatus) => ({
    learningStatus,
    total: notes.filter((note) => note.learningStatus === learningStatus).length,
  }));

const sum = <Item>(items: Item[], figure: (item: Item) => number) =>
  items.reduce((total, item) => total + figure(item), 0);

/** The items by day or month, oldest first; days without any have no row. */
function byBucket<Item>(items: Item[], bucketOf: (item: Item) => string) {
  // Items keep their given order within a bucket. Sorting the names as text also sorts them by
  // time, because years come first and months and days have two digits: "2024-09" stands before
  // "2024-10".
  const buckets = new Map<string, Item[]>();
  for (const item of items) buckets.set(bucketOf(item), [...(buckets.get(bucketOf(item)) ?? []), item]);
  return [...buckets].sort(([a], [b]) => a.localeCompare(b));
}

const counted = z.int().min(0);

export const statisticsRouter = router({
  dashboard: protectedProcedure
    .input(
      z.object({
        range: z.enum(["7d", "30d", "all"]),
        timeZone: timeZoneSchema,
        to: z.iso.datetime(),
        from: z.iso.datetime().optional(),
      }),
    )
    .query(({ ctx, input: { range, timeZone, to, from } }) => {
      const { words, sentences } = notesOf(ctx);
      // Both ends belong to the range, and without `from` it reaches back to the first record.
      // Parsing makes the comparison one of instants, not of strings.
      const inRange = (time: string) =>
        Date.parse(time) <= Date.parse(to) && (!from || Date.parse(time) >= Date.parse(from));
      // `range` decides only how fine the buckets are, while `from` and `to` choose the items. The
      // date "2024-03-15" is cut to "2024-03" for "all" and kept whole for the other ranges.
      const bucket = (time: string) => dateIn(timeZone, Date.parse(time)).slice(0, range === "all" ? 7 : 10);
      const added = [...words, ...sentences].filter(({ createdAt }) => inRange(createdAt));
      const activity = activityOf(ctx).filter(({ activityAt }) => inRange(activityAt));
      const now = ctx.now();
      // Due notes are counted as of the server's present time, whatever range was asked for. The
      // same count a day ahead includes them, so they are subtracted for `dueSoon`: 12 due by
      // tomorrow with 5 due now gives 7.
      const due = dueNotes(ctx, now);
      // Only words have a `word` field, which is how the mixed list is told apart; the remainder
      // are sentences.
      const vocabularyDue = due.filter((note) => "word" in note).length;
      return {
        summary: {
          added: added.length,
          due: due.length,
          dueSoon: dueNotes(ctx, now + day).length - due.length,
          vocabularyDue,
          sentenceDue: due.length - vocabularyDue,
          listeningSeconds: sum(activity, ({ listeningSeconds }) => listeningSeconds),
          readingSeconds: sum(activity, ({ readingSeconds }) => readingSeconds),
          readingWords: sum(activity, ({ readingWords }) => readingWords),
        },
        trend: byBucket(added, ({ createdAt }) => bucket(createdAt)).map(([name, notes]) => {
          // Sentences are again what is left after the words, so the two figures add up to the
          // total.
          const wordCount = notes.filter((note) => "word" in note).length;
          return { bucket: name, words: wordCount, sentences: notes.length - wordCount, total: notes.length };
        }),
        consumptionTrend: byBucket(activity, ({ activityAt }) => bucket(activityAt)).map(
          ([name, records]) => ({
            bucket: name,
            listeningSeconds: sum(records, ({ listeningSeconds }) => listeningSeconds),
            readingWords: sum(records, ({ readingWords }) => readingWords),
          }),
        ),
        vocabularyStatusCounts: statusCounts(words),
        sentenceStatusCounts: statusCounts(sentences),
      };
    }),

  learningCalendar: protectedProcedure
    .input(z.object({ month: z.string().regex(/^\d{4}-\d{2}$/), timeZone: timeZoneSchema }))
    .query(({ ctx, input: { month, timeZone } }) => {
      // Either kind of work makes a day count: recorded activity or an answered review.
      const studied = [
        ...activityOf(ctx).map(({ activityAt }) => activityAt),
        ...reviewOf(ctx).answers.map(({ at }) => at),
      ];
      // Several records on one day leave one date in the set, so its size is the number of days
      // studied.
      const learned = new Set(studied.map((at) => dateIn(timeZone, Date.parse(at))));
      // 0 gives today in the learner's zone and 1 yesterday. The recent dates start at 13, which
      // makes a window of fourteen days with today in it.
      const dateBefore = (days: number) => dateAfter(dateIn(timeZone, ctx.now()), -days);
      // A day that has only begun does not break the row.
      const first = learned.has(dateBefore(0)) ? 0 : 1;
      let currentStreak = 0;
      // Steps back until a day is missing. With nothing today but study on the two days before,
      // `first` is 1, the offsets 1 and 2 are found, 3 is not, and the streak is 2. With neither
      // today nor yesterday in the set it stays 0.
      while (learned.has(dateBefore(first + currentStreak))) currentStreak += 1;
      return {
        learnedDates: [...learned].filter((date) => date.startsWith(month)).sort(),
        recentLearnedDates: [...learned].filter((date) => date >= dateBefore(13)).sort(),
        totalLearnedDays: learned.size,
        currentStreak,
      };
    }),

  fsrs: protectedProcedure
    .input(z.object({ days: z.literal([7, 30]) }))
    .query(({ ctx, input: { days } }) => fsrsStatistics(ctx, preferencesOf(ctx), days)),

  recordConsumption: protectedProcedure
    .input(
      z.object({
        sessionId: z.string().min(1).max(128),
        sequence: counted,
        utcDate: z.iso.date(),
        activityAt: z.iso.datetime(),
        listeningSeconds: counted,
        readingSeconds: counted,
        readingWords: counted,
      }),
    )
    .mutation(({ ctx, input }) => {
      const all = activityOf(ctx);
      // For a new session this is -1, so `all[known]` below is undefined and the rule is asked
      // without an earlier record.
      const known = all.findIndex(({ sessionId }) => sessionId === input.sessionId);
      if (!replacesCheckpoint(all[known], input)) return;
      // The new checkpoint takes the old one's place instead of being added to it, so its figures
      // have to be totals for the session so far.
      if (known >= 0) all[known] = input;
      else all.push(input);
    }),
});
