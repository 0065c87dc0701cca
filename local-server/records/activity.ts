import type { PerUser } from "./per-user";
import { seededNumbers } from "./seeded-numbers";

/** What a session of listening and reading has come to so far; a later sequence number replaces an earlier one. */
export type Activity = {
  sessionId: string;
  sequence: number;
  utcDate: string;
  activityAt: string;
  listeningSeconds: number;
  readingSeconds: number;
  readingWords: number;
};

/** Ten weeks with some days off, up to yesterday. */
export function seedActivity({ now }: { now: number }): PerUser<Activity[]> {
  const random = seededNumbers("activity");
  const days = Array.from({ length: 70 }, (_, index) => index + 1).filter(
    (day) => day <= 5 || random() > 0.3,
  );
  return {
    usr_learner: days.map((day) => {
      const activityAt = new Date(now - day * 86_400_000).toISOString();
      const readingSeconds = Math.round(random() * 900);
      return {
        sessionId: `seed-${day}`,
        sequence: 1,
        utcDate: activityAt.slice(0, 10),
        activityAt,
        listeningSeconds: Math.round(240 + random() * 1500),
        readingSeconds,
        readingWords: Math.round(readingSeconds * 2.4),
      };
    }),
  };
}
