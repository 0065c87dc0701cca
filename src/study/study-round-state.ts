import { queryOptions } from "@tanstack/react-query";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readServerErrorData } from "@/server/transport/server-error";
import { type ReviewRoundInput, reviewCardKey, reviewQueueDueCount, selectReviewCard } from "./review-queue";
import type { ReviewQueue, ReviewQueueCard } from "./review-records";
import { initialReviewSession, type ReviewSessionState } from "./review-session";
import { studyCounts } from "./study-clock";
import { emptyRoundStats, type ReviewRoundStats } from "./study-round-stats";

export type CardWrite = { kind: "skip" | "master"; card: ReviewQueueCard };

export type StudyRoundState = {
  /** Of the current round, without the cards that it holds. */
  input: ReviewRoundInput;
  session: ReviewSessionState;
  /** Set once no card is ready. The summary then stays, whatever comes due. */
  finished: boolean;
  /** Another day has begun since the round did. */
  outdated: boolean;
  stats: ReviewRoundStats;
  /** An answer, a skip or a mastering is on its way. */
  busy: boolean;
  /** Raised by the round itself: a card or the day's counts could not be read. */
  localError: unknown;
  submitError: unknown;
  /** A skip or a mastering that did not get through; it can be sent again. */
  failed: (CardWrite & { error: unknown }) | null;
};

export const beginRound = (
  input: ReviewRoundInput,
  session: ReviewSessionState = initialReviewSession,
): StudyRoundState => ({
  input,
  session,
  finished: false,
  outdated: false,
  stats: emptyRoundStats,
  busy: false,
  localError: null,
  submitError: null,
  failed: null,
});

/** Another input or revision never starts from the cards of an earlier round. */
export const roundQueryKey = (owner: readonly unknown[], { input, session }: StudyRoundState) => [
  ...mobileQueryKeys.review,
  ...owner,
  input,
  session.revision,
];

export const roundQuery = (
  owner: readonly unknown[],
  state: StudyRoundState,
  load: (signal: AbortSignal) => Promise<ReviewQueue>,
) =>
  queryOptions({
    queryKey: roundQueryKey(owner, state),
    queryFn: ({ signal }) => load(signal),
    // Read anew only on request: with the network's return, or once the wordbook can be read again, an answer may still
    // be waiting, and its card must not leave the screen before it.
    staleTime: Number.POSITIVE_INFINITY,
  });

/** No answer, skip or mastering is on its way or waits for its answer. */
export const isSettled = ({ busy, session }: StudyRoundState) => !busy && !session.attempt;

/** An answer that the server will never take must not hold the learner up. */
const isRefused = ({ submitError }: StudyRoundState) =>
  ["BAD_REQUEST", "FORBIDDEN"].includes(readServerErrorData(submitError).code ?? "");

/** Whether the cards may be read anew without losing an answer. */
export const canStartOver = (state: StudyRoundState) => !state.busy && (isSettled(state) || isRefused(state));

/** What the screen shows at a moment of the study clock. */
export function roundView(
  { finished, session }: StudyRoundState,
  queue: ReviewQueue | undefined,
  now: number,
) {
  const counts = studyCounts(queue?.items ?? [], now);
  const isOver = finished || (queue !== undefined && counts.ready.length === 0);
  const card = isOver ? undefined : selectReviewCard(counts.ready, session.currentKey);
  const dueCards = counts.ready.filter(({ learningStatus }) => learningStatus === "learning").length;
  return {
    counts,
    card,
    finished: isOver,
    revealed: session.revealed && card !== undefined && reviewCardKey(card) === session.currentKey,
    due: Math.max(reviewQueueDueCount(queue, now), dueCards),
  };
}
export type RoundView = ReturnType<typeof roundView>;
