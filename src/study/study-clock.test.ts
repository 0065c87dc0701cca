/*
 * Pins down the rules of the study clock, and the reading of a typed card count, against one fixed
 * moment. Due times are written as seconds from that moment, so no result depends on when the
 * tests run.
 */
import { cardCount } from "@/model/card-count";
import type { ReviewQueueCard } from "./review-records";
import { studyCounts, studyInterval, studyResetAt, studyTime } from "./study-clock";

const now = Date.parse("2026-03-01T10:00:00Z");
const after = (seconds: number) => new Date(now + seconds * 1000).toISOString();

// Each unit is rounded up from the one below: 59 minutes and 1 second make 60 minutes, hence 1
// hour. A time in the past counts as 0 seconds.
test.each([
  [-5, "0 second"],
  [59, "59 second"],
  [60, "1 minute"],
  [61, "2 minute"],
  [59 * 60 + 1, "1 hour"],
  [23.5 * 3600, "1 day"],
  [86_400, "1 day"],
])("%s seconds are shown as %s", (seconds, text) => {
  const { amount, unit } = studyInterval(after(seconds), now) ?? {};
  expect(`${amount} ${unit}`).toBe(text);
});

test("a due time that cannot be read has no interval", () => {
  expect([studyInterval("soon", now), studyInterval(null, now)]).toEqual([null, null]);
});

// The last number is 2 to the power of 53, one more than the largest safe integer.
test.each([
  [" 12 ", 12],
  ["007", 7],
  ["0", 0],
  ["1e3", null],
  ["-1", null],
  ["", null],
  ["9007199254740992", null],
])("%j is the card count %s", (text, count) => expect(cardCount(text)).toBe(count));

test("times of the server are moved to the device's clock, which may be wrong", () => {
  // The device is five minutes behind the server.
  const fetchedAt = now - 300_000;
  const reset = (transition?: string) =>
    studyResetAt(after(600), transition, after(0), fetchedAt) - fetchedAt;
  // A change of time zone after 120 seconds comes before the reset at 600; one that passed a
  // second ago is ignored.
  expect([reset(), reset(after(120)), reset(after(-1))]).toEqual([600_000, 120_000, 600_000]);
  expect(studyTime(fetchedAt + 2000, after(0), fetchedAt)).toBe(now + 2000);
  // A view that was opened before the reply came never reads earlier than the reply.
  expect(studyTime(fetchedAt - 9000, after(0), fetchedAt)).toBe(now);
});

test("a short-term step waits for its minute", () => {
  const card = { learningStatus: "learning", fsrsState: 1, nextReviewAt: after(30) } as ReviewQueueCard;
  const cards = [
    { ...card, dueKind: "minute" as const },
    { ...card, dueKind: "learning_day" as const, fsrsState: 2 },
  ];
  expect(studyCounts(cards, now)).toMatchObject({ reviews: 1, shortTerm: 0, waiting: 1, learning: 1 });
  // A step that is due exactly now is ready.
  expect(studyCounts(cards, now + 30_000)).toMatchObject({ reviews: 1, shortTerm: 1, waiting: 0 });
});
