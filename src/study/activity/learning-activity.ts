import { z } from "zod";
import { listOf } from "@/model/list-of";

/** How long a learner listened and read, and how many words they read. Running totals may hold fractions. */
export type LearningActivityTotals = {
  listeningSeconds: number;
  readingSeconds: number;
  readingWords: number;
};

/** All activity of one session so far, in whole numbers: repeating a checkpoint never counts anything twice. */
export type LearningActivityCheckpoint = LearningActivityTotals & {
  activityAt: string;
  sequence: number;
  sessionId: string;
  utcDate: string;
};

export type LearningActivityStoredSession = {
  sessionId: string;
  ownerId: string;
  /** The UTC day for which all activity of the session counts. */
  utcDate: string;
  /** That of the last checkpoint made; 0 before the first. */
  sequence: number;
  lastActivityAt: string;
  /** Takes no more activity, and goes once the server has all that it holds. */
  stopped: boolean;
  totals: LearningActivityTotals;
  /** Those of the last checkpoint that the server accepted. */
  acknowledged: LearningActivityTotals;
  /** Made, but not yet accepted: sent again unchanged until it is. */
  pending: LearningActivityCheckpoint | null;
};

const maximumAgeMs = 7 * 24 * 60 * 60 * 1000;

export const utcDay = (time: Date) => time.toISOString().slice(0, 10);

export const noActivity = (): LearningActivityTotals => ({
  listeningSeconds: 0,
  readingSeconds: 0,
  readingWords: 0,
});

const amount = (value: unknown) =>
  typeof value === "number" && Number.isFinite(value) ? Math.max(0, value) : 0;

const eachTotal = (of: (name: keyof LearningActivityTotals) => number): LearningActivityTotals => ({
  listeningSeconds: of("listeningSeconds"),
  readingSeconds: of("readingSeconds"),
  readingWords: of("readingWords"),
});

export const addActivity = (totals: LearningActivityTotals, activity: Partial<LearningActivityTotals>) =>
  eachTotal((name) => totals[name] + amount(activity[name]));

export const wholeTotals = (totals: LearningActivityTotals) => eachTotal((name) => Math.floor(totals[name]));

export const sameTotals = (a: LearningActivityTotals, b: LearningActivityTotals) =>
  a.listeningSeconds === b.listeningSeconds &&
  a.readingSeconds === b.readingSeconds &&
  a.readingWords === b.readingWords;

const storedTotals = z
  .record(z.string(), z.unknown())
  .catch({})
  .transform((totals) => eachTotal((name) => amount(totals[name])));

const storedSession = z
  .looseObject({
    sessionId: z.string(),
    ownerId: z.string(),
    utcDate: z.string(),
    sequence: z.number(),
    lastActivityAt: z.string().optional().catch(undefined),
    stopped: z.boolean().catch(false),
    totals: storedTotals,
    acknowledged: storedTotals,
    pending: z
      .object({
        listeningSeconds: z.number(),
        readingSeconds: z.number(),
        readingWords: z.number(),
        activityAt: z.string(),
        sequence: z.number(),
        sessionId: z.string(),
        utcDate: z.string(),
      })
      .nullable()
      .catch(null),
  })
  .transform(({ lastActivityAt, ...session }) => ({
    ...session,
    lastActivityAt: lastActivityAt ?? `${session.utcDate}T12:00:00.000Z`,
  }));

const storedState = z.object({ version: z.literal(1), sessions: listOf(storedSession) });

/** The sessions in a stored text that are still worth sending. What cannot be read is left out. */
export function parseStoredSessions(
  text: string | null | undefined,
  now: Date,
): LearningActivityStoredSession[] {
  const isRecent = ({ lastActivityAt }: LearningActivityStoredSession) =>
    now.getTime() - Date.parse(lastActivityAt) <= maximumAgeMs;
  try {
    const { sessions } = storedState.parse(JSON.parse(text || "null"));
    return sessions.filter(isRecent);
  } catch {
    return [];
  }
}

export const formatStoredSessions = (sessions: Iterable<LearningActivityStoredSession>) =>
  JSON.stringify({ sessions: [...sessions], version: 1 });
