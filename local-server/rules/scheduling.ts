/*
 * Wraps the FSRS scheduler from ts-fsrs. `memoryOf` and `cardOf` translate between its cards,
 * which hold dates, and the stored memory, which holds strings. Ratings are previewed or applied
 * on a card rebuilt from that memory, or on an empty one when there is none.
 */
import { type Card, createEmptyCard, fsrs, type Grade, Rating, State } from "ts-fsrs";
import { type FsrsRating, fsrsDataSchema } from "../../src/study/review-contract";
import type { CardMemory, CardSchedule } from "../records/review";
import { dateIn, nextDay } from "./time-zones";

const scheduler = fsrs({});
export const targetRetention = scheduler.parameters.request_retention;

const day = 86_400_000;

function memoryOf({ state, last_review, due, ...card }: Card): CardMemory {
  // A new card is stored as a learning one, and a card never reviewed takes its due time as the
  // last review.
  return {
    fsrsState: state === State.New ? State.Learning : state,
    lastReviewAt: (last_review ?? due).toISOString(),
    data: fsrsDataSchema.parse({
      schemaVersion: 1,
      algorithmVersion: "FSRS-6",
      libraryVersion: "ts-fsrs 5.4.2",
      parametersVersion: 1,
      card: { ...card, due: due.toISOString() },
    }),
  };
}

const cardOf = ({ fsrsState, lastReviewAt, data }: CardMemory): Card => ({
  ...data.card,
  due: new Date(data.card.due),
  state: fsrsState,
  last_review: new Date(lastReviewAt),
});

/** For a note that was being learnt before it had a schedule: remembered each time since it was saved. */
export function begunMemory(createdAt: string, nextReviewAt: string | null) {
  const remember = (card: Card) => scheduler.next(card, card.due, Rating.Good).card;
  let card = remember(remember(createEmptyCard(new Date(createdAt))));
  const due = Date.parse(nextReviewAt ?? createdAt);
  // Each round answers "Good" at the moment the card falls due and stops before passing the note's
  // own due time. If the next due times were days 11 and 46 and the note is due on day 20, the
  // card of day 11 stays.
  for (let next = remember(card); next.due.getTime() <= due; next = remember(card)) card = next;
  return memoryOf(card);
}

/** What each rating would lead to. */
export function previewRatings(memory: CardMemory | null, now: number) {
  const card = memory ? cardOf(memory) : createEmptyCard(new Date(now));
  const outcomes = scheduler.repeat(card, new Date(now));
  return ([1, 2, 3, 4] as const).map((rating) => ({
    rating,
    nextReviewAt: outcomes[rating as Grade].card.due.toISOString(),
  }));
}

type Outcome = Pick<CardSchedule, "dueKind" | "memory"> & {
  nextReviewAt: string;
  dueLearningDay: string | null;
};

/** Steps come back at their minute, everything else with the beginning of its learning day. */
export function rateCard(
  memory: CardMemory | null,
  rating: FsrsRating,
  now: number,
  timeZone: string,
): Outcome {
  const card = memory ? cardOf(memory) : createEmptyCard(new Date(now));
  const next = scheduler.next(card, new Date(now), rating as Grade).card;
  const common = { memory: memoryOf(next) };
  if (next.state !== State.Review)
    return { ...common, dueKind: "minute", dueLearningDay: null, nextReviewAt: next.due.toISOString() };
  // `nextDay` adds the last day itself, hence the minus 1. Three days from Monday noon is
  // Wednesday noon plus the next start: Thursday at 04:00.
  const { startsAt } = nextDay(timeZone, now + (next.scheduled_days - 1) * day);
  return {
    ...common,
    dueKind: "learning_day",
    dueLearningDay: dateIn(timeZone, startsAt),
    nextReviewAt: new Date(startsAt).toISOString(),
  };
}
