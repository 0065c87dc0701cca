import { z } from "zod";

const count = z.number().min(0).catch(0);
/** Null where there were too few reviews to tell. */
const rate = z.number().nullable().catch(null);

/** The scheduler's report on the learner's memory. */
export const fsrsStatisticsSchema = z.looseObject({
  /** The cards that come due on each day of the window. */
  due: z.array(z.looseObject({ day: z.string(), count })),
  overdue: count,
  dailyReviewCards: count,
  /** A share, as is each rate. */
  targetRetention: z.number(),
  retention: z.looseObject({
    fromDay: z.string(),
    toDay: z.string(),
    rate,
    total: count,
    weeks: z.array(
      z.looseObject({ fromDay: z.string(), toDay: z.string(), rate, remembered: count, total: count }),
    ),
  }),
  intervals: z.array(z.looseObject({ key: z.string(), count })),
  resetAt: z.iso.datetime({ offset: true }),
  /** The server's time. */
  asOf: z.iso.datetime({ offset: true }),
});
