/*
 * Turns untyped statistics and calendar replies into records with fixed fields. The lists of names
 * given to `figures` and `trend` decide which figures are kept, and a missing one becomes 0.
 * Mastery counts go through `masteryCounts` instead, which throws on a malformed list and so fails
 * the whole mapping.
 */
import { masteryCounts } from "@/model/mastery-counts";
import { asList, asNumber, asRecord, asString, asTexts } from "@/model/record-fields";

/** Two cards a minute. */
export const estimateReviewMinutes = (count: number) => (count > 0 ? Math.max(1, Math.ceil(count / 2)) : 0);

/** Each figure of the record under its name, 0 where the server left it out. */
const figures = <Name extends string>(value: unknown, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, asNumber(value, name) ?? 0])) as Record<Name, number>;

/**
 * A row that is no record still gives a point, with an empty bucket and zeros.
 */
const trend = <Name extends string>(value: unknown, names: readonly Name[]) =>
  asList(value).map((row) => ({ bucket: asString(asRecord(row).bucket) ?? "", ...figures(row, names) }));

/**
 * Taken from the mapper's result, so a name added to its lists reaches this type by itself.
 */
export type MobileStatistics = ReturnType<typeof mapMobileStatistics>;

export function mapMobileStatistics(reply: unknown) {
  const record = asRecord(reply);
  return {
    summary: figures(record.summary, [
      "added",
      "due",
      "dueSoon",
      "listeningSeconds",
      "readingSeconds",
      "readingWords",
      "sentenceDue",
      "vocabularyDue",
    ]),
    trend: trend(record.trend, ["sentences", "total", "words"]),
    consumptionTrend: trend(record.consumptionTrend, ["listeningSeconds", "readingWords"]),
    vocabularyStatusCounts: masteryCounts(record.vocabularyStatusCounts),
    sentenceStatusCounts: masteryCounts(record.sentenceStatusCounts),
  };
}

export type MobileLearningCalendar = ReturnType<typeof mapLearningCalendar>;

export function mapLearningCalendar(reply: unknown) {
  const record = asRecord(reply);
  // A missing streak reads as 0, but a missing `totalLearnedDays` stays undefined, so that a
  // reader can tell it from a real 0.
  return {
    /** Local days, such as "2026-03-07". */
    learnedDates: asTexts(record.learnedDates),
    currentStreak: asNumber(record.currentStreak) ?? 0,
    totalLearnedDays: asNumber(record.totalLearnedDays),
    recentLearnedDates: asTexts(record.recentLearnedDates),
  };
}
