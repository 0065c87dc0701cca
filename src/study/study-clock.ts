import type { Duration } from "@/i18n/duration-text";
import type { ReviewQueueCard } from "./review-records";

const second = 1000;

/** The server's time, carried on by the device's clock since the reply was stored. */
export function studyTime(deviceTime: number, serverNow: string | undefined, fetchedAt: number) {
  const offset = serverNow ? Date.parse(serverNow) - fetchedAt : 0;
  return Math.max(deviceTime, fetchedAt) + offset;
}

/** When the day's figures go out of date, by the device's clock: at the daily reset or an earlier change of time zone. */
export function studyResetAt(
  resetAt: string,
  transitionAt: string | undefined,
  serverNow: string,
  fetchedAt: number,
) {
  const now = Date.parse(serverNow);
  const reset = Date.parse(resetAt);
  const transition = transitionAt ? Date.parse(transitionAt) : Number.NaN;
  return (transition > now ? Math.min(reset, transition) : reset) - (now - fetchedAt);
}

export type StudyCounts = {
  /** The cards that can be studied now, in the order of the queue. */
  ready: ReviewQueueCard[];
  newCards: number;
  reviews: number;
  shortTerm: number;
  /** Short-term steps that are not due yet. */
  waiting: number;
  learning: number;
  relearning: number;
};

export function studyCounts(cards: readonly ReviewQueueCard[], now: number): StudyCounts {
  const count = (list: readonly ReviewQueueCard[], matches: (card: ReviewQueueCard) => boolean) =>
    list.filter(matches).length;
  const isStep = ({ dueKind }: ReviewQueueCard) => dueKind === "minute";
  const ready = cards.filter(
    (card) => !isStep(card) || (card.nextReviewAt !== null && Date.parse(card.nextReviewAt) <= now),
  );
  const shortTerm = count(ready, (card) => isStep(card) && card.learningStatus === "learning");
  const newCards = count(ready, ({ learningStatus }) => learningStatus === "new");
  return {
    ready,
    newCards,
    shortTerm,
    reviews: ready.length - shortTerm - newCards,
    waiting: cards.length - ready.length,
    learning: count(cards, (card) => isStep(card) && card.fsrsState === 1),
    relearning: count(cards, (card) => isStep(card) && card.fsrsState === 3),
  };
}

export function studyInterval(due: string | null | undefined, now: number): Duration | null {
  const seconds = due ? Math.max(0, Math.ceil((Date.parse(due) - now) / second)) : Number.NaN;
  if (!Number.isFinite(seconds)) return null;
  if (seconds < 60) return { amount: seconds, unit: "second" };
  const minutes = Math.ceil(seconds / 60);
  if (minutes < 60) return { amount: minutes, unit: "minute" };
  const hours = Math.ceil(minutes / 60);
  if (hours < 24) return { amount: hours, unit: "hour" };
  return { amount: Math.ceil(hours / 24), unit: "day" };
}
