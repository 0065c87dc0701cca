/** @jest-environment-options { "localServer": true } */
import { signedIn } from "./test-learner";

/**
 * Berlin leaves summer time on 2026-10-25, which makes that day 25 hours long.
 */
const timeZone = "Europe/Berlin";
test("what was skipped today is due again tomorrow", async () => {
  const { api } = await signedIn();
  const figures = async () => {
    const to = new Date().toISOString();
    const { summary } = await api.statistics.dashboard.query({ range: "7d", timeZone, to });
    return summary;
  };
  // Read before the skip, because the test compares differences: one item leaves "due" and joins
  // "dueSoon".
  const before = await figures();
  const { items } = await api.review.queue.query({ mode: "reviews" });
  const { id = "", itemType = "vocabulary", scheduleVersion = 0 } = items[0] ?? {};
  await api.review.skip.mutate({ id, itemType, expectedScheduleVersion: scheduleVersion });
  expect(await figures()).toMatchObject({ due: before.due - 1, dueSoon: before.dueSoon + 1 });
});

test("days in a row are counted by the calendar, also on one of 25 hours", async () => {
  const { api } = await signedIn("second@example.com");
  for (const utcDate of ["2026-10-24", "2026-10-25"])
    await api.statistics.recordConsumption.mutate({
      sessionId: utcDate,
      sequence: 0,
      utcDate,
      activityAt: `${utcDate}T12:00:00.000Z`,
      listeningSeconds: 60,
      readingSeconds: 0,
      readingWords: 0,
    });
  // This is 22:30 UTC on the 25th. Going back 24 hours would give 00:30 summer time, still the
  // 25th, so a streak counted in steps of 24 hours would miss the 24th. The offset is the distance
  // from the real clock.
  localServer.world.clockOffset = Date.parse("2026-10-25T23:30:00+01:00") - Date.now();
  const calendar = await api.statistics.learningCalendar.query({ month: "2026-10", timeZone });
  expect(calendar.currentStreak).toBe(2);
});
