/*
 * Decides which cards a learner gets next and in what order. `reviewQueue` first sorts the saved
 * cards by state. It then either picks new ones by mode or, when the client sends the cards of its
 * round, keeps those still open. The chosen cards become replies, sent with today's counts and the
 * learner's settings. Nothing here rates a card; the daily limits rest on the answers that
 * `submitReview` records.
 */
import { z } from "zod";
import { type WordbookKey, wordbookKeySchema } from "../../src/model/wordbooks";
import { reviewCardIdentity } from "../../src/study/review-contract";
import type { LearningPreferences } from "../records/learning-preferences";
import type { AnswerKind } from "../records/review";
import type { LearnerContext } from "../trpc";
import {
  cardReply,
  findCard,
  type NoteCard,
  type ReviewCard,
  reviewOf,
  savedCards,
  unsavedEntries,
} from "./review-cards";
import { learningDay, nextDay } from "./time-zones";

/**
 * Without a mode the queue is the daily one. `cards`, even as an empty list, makes `reviewQueue`
 * check a held round instead of choosing cards.
 */
export const queueInput = z.object({
  mode: z.enum(["daily", "wordbook", "relearn", "new", "reviews"]).default("daily"),
  relearn: reviewCardIdentity.pick({ id: true, itemType: true }).optional(),
  count: z.int().positive().optional(),
  wordbookKey: wordbookKeySchema.optional(),
  cards: z.array(reviewCardIdentity).optional(),
});
type QueueInput = z.infer<typeof queueInput>;

type Learner = LearnerContext & { preferences: LearningPreferences };

/** What was answered on the learner's current day. */
export function countsToday(context: Learner) {
  const { reviewTimeZone } = context.preferences;
  const today = learningDay(reviewTimeZone, context.now());
  // Each answer's moment is turned into a day in the learner's present time zone, so a change of
  // zone can move answers to another day.
  const answers = reviewOf(context).answers.filter(
    ({ at }) => learningDay(reviewTimeZone, Date.parse(at)) === today,
  );
  const count = (wanted: AnswerKind) => answers.filter(({ kind }) => kind === wanted).length;
  // Steps count only towards `answerCount`: 2 new, 3 review and 4 step answers give 9.
  return { newCount: count("new"), reviewCount: count("review"), answerCount: answers.length };
}

/** New words in a round of one wordbook. */
const wordbookRound = 10;

const dueAt = ({ schedule }: NoteCard) => Date.parse(schedule.nextReviewAt ?? "");
const isStep = ({ schedule }: NoteCard) => schedule.dueKind === "minute";
const isSkipped = ({ schedule }: NoteCard, now: number) =>
  schedule.skippedUntil !== null && Date.parse(schedule.skippedUntil) > now;

/** The learner's cards by what is to be done with them; those skipped for today are left out. */
function sortCards(context: Learner, wordbookKey: WordbookKey | undefined) {
  const now = context.now();
  const open = savedCards(context, wordbookKey).filter((card) => !isSkipped(card, now));
  const learning = open
    .filter(({ note }) => note.learningStatus === "learning")
    .sort((a, b) => dueAt(a) - dueAt(b));
  // `steps` holds minute steps even before their time, while `reviews` has only cards already due.
  // `due` covers both kinds, but only what is due now.
  return {
    steps: learning.filter(isStep),
    reviews: learning.filter((card) => !isStep(card) && dueAt(card) <= now),
    due: learning.filter((card) => dueAt(card) <= now),
    /** What was saved last is fresh in mind. */
    fresh: open
      .filter(({ note }) => note.learningStatus === "new")
      .sort((a, b) => b.note.createdAt.localeCompare(a.note.createdAt)),
  };
}
type Sorted = ReturnType<typeof sortCards>;

const chosenWordbook = ({ world, user }: LearnerContext) => world.wordbookChoices[user.id] ?? undefined;

function selectCards(context: Learner, { mode, relearn, count, wordbookKey }: QueueInput, sorted: Sorted) {
  const { steps, reviews, fresh } = sorted;
  const { dailyNewCards, dailyReviewCards } = context.preferences;
  const { newCount, reviewCount } = countsToday(context);
  // Saved new words go first and the wordbook fills the rest: with 10 wanted and 4 saved, up to 6
  // entries follow. The book asked for wins over the learner's chosen one.
  const newCards = (wanted: number): ReviewCard[] => {
    const book = wordbookKey ?? chosenWordbook(context);
    const missing = wanted - fresh.length;
    const entries = book && missing > 0 ? unsavedEntries(context, book).slice(0, missing) : [];
    // When more was answered than planned, `wanted` is negative. Without the floor of 0, `slice(0,
    // -2)` would give all but the last two cards.
    return [...fresh.slice(0, Math.max(0, wanted)), ...entries];
  };
  // A learner who opens a wordbook wants its words, whatever the day's plan says.
  if (mode === "wordbook") return wordbookKey ? [...steps, ...newCards(wordbookRound)] : [];
  // An identity that is missing or finds no card gives an empty queue.
  if (mode === "relearn") return [relearn && findCard(context, relearn)].flatMap((card) => card ?? []);
  if (mode === "new") return newCards(count ?? dailyNewCards);
  if (mode === "reviews") return [...steps, ...reviews];
  // Steps ignore the daily limits. Reviews and new cards get what today's answers leave: a limit
  // of 50 with 20 reviews answered lets 30 through.
  return [
    ...steps,
    ...reviews.slice(0, Math.max(0, dailyReviewCards - reviewCount)),
    ...newCards(dailyNewCards - newCount),
  ];
}

/** Of the cards that a round holds those that are still to be studied; the steps lead, as in a new queue. */
function heldCards(context: Learner, { cards = [], mode }: QueueInput) {
  const now = context.now();
  const isOffered = (card: ReviewCard) => {
    // A word without a note has not been answered yet, so it stays in the round.
    if (!("note" in card)) return true;
    if (isSkipped(card, now)) return false;
    const { learningStatus } = card.note;
    if (learningStatus === "learning") return isStep(card) || dueAt(card) <= now;
    // A mastered note stays only in a relearning round.
    return learningStatus === "new" || mode === "relearn";
  };
  const held = cards.flatMap((identity) => findCard(context, identity) ?? []).filter(isOffered);
  const steps = held.filter((card) => "note" in card && isStep(card)) as NoteCard[];
  // The steps are the same objects as in `held`, so comparing by identity takes them out of the
  // rest, which keeps the order the client sent.
  return [
    ...steps.sort((a, b) => dueAt(a) - dueAt(b)),
    ...held.filter((card) => !steps.some((step) => step === card)),
  ];
}

export function reviewQueue(context: Learner, input: QueueInput) {
  const { preferences } = context;
  const now = context.now();
  // This is needed for a held round too, because `allDue` comes from it. With a wordbook given, it
  // counts only that book's words.
  const sorted = sortCards(context, input.wordbookKey);
  const cards = input.cards ? heldCards(context, input) : selectCards(context, input, sorted);
  return {
    items: cards.map((card) => cardReply(context, card)),
    total: cards.length,
    allDue: sorted.due.length,
    ...countsToday(context),
    dailyNewCards: preferences.dailyNewCards,
    dailyReviewCards: preferences.dailyReviewCards,
    ratingMode: preferences.ratingMode,
    studyPronunciation: preferences.studyPronunciation,
    resetAt: new Date(nextDay(preferences.reviewTimeZone, now).startsAt).toISOString(),
    serverNow: new Date(now).toISOString(),
  };
}
