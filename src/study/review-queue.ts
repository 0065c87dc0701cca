import type { WordbookKey } from "@/model/wordbooks";
import { readServerErrorData } from "@/server/transport/server-error";
import type { FsrsRating, ReviewAnswer, ReviewCardIdentity, ReviewResponse } from "./review-contract";
import type { ReviewCounts, ReviewQueue, ReviewQueueCard } from "./review-records";

export type ReviewRoundInput = {
  /** Which cards the server selects. */
  mode: "daily" | "wordbook" | "relearn" | "new" | "reviews";
  relearn?: Pick<ReviewCardIdentity, "id" | "itemType">;
  /** How many new cards. */
  count?: number;
  wordbookKey?: WordbookKey;
  /** The cards that the round holds already; the server then selects no others. */
  cards?: ReviewCardIdentity[];
};

/** A card, or what names one. */
type CardReference = Pick<ReviewCardIdentity, "id" | "itemType"> & {
  wordbookKey?: string | null;
  entryId?: string | null;
};

export const reviewCardKey = ({ id, itemType }: Pick<ReviewCardIdentity, "id" | "itemType">) =>
  `${itemType}:${id}`;

export const reviewIdentity = ({
  id,
  itemType,
  wordbookKey,
  entryId,
}: CardReference): ReviewCardIdentity => ({
  id,
  itemType,
  ...(wordbookKey && { wordbookKey }),
  ...(entryId && { entryId }),
});

/** The first load lets the server choose; later ones ask only for the cards that the round still holds. */
export function reviewRoundQueueInput(
  input: ReviewRoundInput,
  cached?: readonly ReviewQueueCard[],
): ReviewRoundInput {
  if (!cached) return input;
  // An answered note is no longer mastered, and a relearning round would not offer it.
  const isAnswered = !cached.some(({ learningStatus }) => learningStatus === "mastered");
  return {
    ...input,
    mode: input.mode === "relearn" && isAnswered ? "daily" : input.mode,
    cards: cached.map(reviewIdentity),
  };
}

export const selectReviewCard = (ready: readonly ReviewQueueCard[], key: string | null) =>
  ready.find((card) => reviewCardKey(card) === key) ?? ready[0];

/** A pending answer comes back as it was, whatever is pressed now: the server may have counted it. */
export function prepareReviewAnswer(
  pending: ReviewAnswer | null,
  card: ReviewQueueCard | undefined,
  rating: FsrsRating,
  newRequestId: () => string,
): ReviewAnswer | null {
  if (pending || !card) return pending;
  return {
    ...reviewIdentity(card),
    rating,
    expectedScheduleVersion: card.scheduleVersion,
    requestId: newRequestId(),
    relearn: card.learningStatus === "mastered",
  };
}

/** The moment from which a card's previews count. */
export function reviewPreviewTime(card: ReviewQueueCard | undefined, queue: ReviewQueue | undefined) {
  const from = card?.previewedAt ?? queue?.serverNow;
  return from ? Date.parse(from) : Date.now();
}

export function applyReviewQueueCounts(queue: ReviewQueue, counts?: ReviewCounts | null): ReviewQueue {
  if (!counts) return queue;
  const { newCount, reviewCount, answerCount } = counts;
  return { ...queue, newCount, reviewCount, answerCount };
}

/** The server's count of due cards, and the short-term steps that have come due since. */
export function reviewQueueDueCount(queue: ReviewQueue | undefined, now: number) {
  if (!queue) return 0;
  const asked = Date.parse(queue.serverNow);
  const dueSince = queue.items.filter(({ dueKind, nextReviewAt }) => {
    const due = nextReviewAt ? Date.parse(nextReviewAt) : Number.NaN;
    return dueKind === "minute" && due > asked && due <= now;
  });
  return queue.allDue + dueSince.length;
}

type Replacement = { card?: ReviewQueueCard; counts?: ReviewCounts | null };
type CardVersion = CardReference & Pick<ReviewQueueCard, "scheduleVersion">;

const wasDue = (queue: ReviewQueue, { learningStatus, nextReviewAt }: ReviewQueueCard) =>
  learningStatus === "learning" &&
  nextReviewAt !== null &&
  Date.parse(nextReviewAt) <= Date.parse(queue.serverNow);

/** A short-term step stands behind those due no later than itself, and before every card of the day. */
function placeOfStep(items: readonly ReviewQueueCard[], { nextReviewAt }: ReviewQueueCard) {
  const due = Date.parse(nextReviewAt ?? "");
  const place = items.findIndex(
    (item) =>
      item.dueKind !== "minute" || (item.nextReviewAt !== null && Date.parse(item.nextReviewAt) > due),
  );
  return place < 0 ? items.length : place;
}

/** Takes a card out of the queue or puts its new state in. A card that has moved on meanwhile stays as it is. */
export function replaceReviewQueueCard<Queue extends ReviewQueue | undefined>(
  queue: Queue,
  card: CardVersion,
  { card: replacement, counts }: Replacement = {},
): Queue | ReviewQueue {
  if (!queue) return queue;
  const place = queue.items.findIndex((item) => reviewCardKey(item) === reviewCardKey(card));
  const removed = queue.items[place];
  if (removed?.scheduleVersion !== card.scheduleVersion) return queue;

  const items = queue.items.filter((item) => item !== removed);
  if (replacement)
    items.splice(replacement.dueKind === "minute" ? placeOfStep(items, replacement) : place, 0, replacement);
  const dueChange =
    Number(replacement !== undefined && wasDue(queue, replacement)) - Number(wasDue(queue, removed));
  return {
    ...applyReviewQueueCounts(queue, counts),
    items,
    total: items.length,
    allDue: Math.max(0, queue.allDue + dueChange),
  };
}

/** Brings one card up to date; where the server offers it no longer, it leaves the queue. */
export async function refreshReviewQueueCard(
  card: ReviewQueueCard,
  readQueue: (input: ReviewRoundInput) => Promise<ReviewQueue>,
  updateQueue: (edit: (queue: ReviewQueue | undefined) => ReviewQueue | undefined) => void,
) {
  const mode = card.learningStatus === "mastered" ? "relearn" : "daily";
  const reply = await readQueue({ mode, cards: [reviewIdentity(card)] });
  updateQueue((queue) => replaceReviewQueueCard(queue, card, { card: reply.items[0], counts: reply }));
}

/** A short-term step goes back into the queue; any other answered card leaves it. */
export function applyReviewAnswer(
  queue: ReviewQueue | undefined,
  answer: ReviewAnswer,
  response: ReviewResponse,
  counts: ReviewCounts | null = response,
) {
  const { learningStatus, scheduleVersion, fsrsState, dueKind, nextReviewAt } = response;
  const cached = queue?.items.find((item) => reviewCardKey(item) === reviewCardKey(answer));
  const card: ReviewQueueCard | undefined =
    cached && dueKind === "minute"
      ? {
          ...cached,
          wordbookKey: undefined,
          entryId: undefined,
          ...reviewIdentity(response),
          learningStatus,
          scheduleVersion,
          fsrsState,
          dueKind,
          nextReviewAt,
          previews: [],
          previewedAt: undefined,
        }
      : undefined;
  const version = { ...answer, scheduleVersion: answer.expectedScheduleVersion };
  return replaceReviewQueueCard(queue, version, { card, counts });
}

/** The card was answered or removed elsewhere; sending the answer again could not help. */
export function isReviewConflict(error: unknown) {
  const { code } = readServerErrorData(error);
  return code === "CONFLICT" || code === "NOT_FOUND";
}
