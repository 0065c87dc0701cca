import type { FsrsRating, ReviewCardIdentity } from "./review-contract";
import { reviewCardKey } from "./review-queue";

/** What a round has come to. A card counts once, however often it was rated. */
export type ReviewRoundStats = {
  /** By card key: whether the card was new when it was first counted. */
  cards: ReadonlyMap<string, boolean>;
  answers: number;
  correct: number;
};

export const emptyRoundStats: ReviewRoundStats = { cards: new Map(), answers: 0, correct: 0 };

type CardName = Pick<ReviewCardIdentity, "id" | "itemType">;

/** Counts a card and, where there is one, its rating. */
export function countCard(
  { cards, answers, correct }: ReviewRoundStats,
  card: CardName,
  wasNew: boolean,
  rating?: FsrsRating,
): ReviewRoundStats {
  const key = reviewCardKey(card);
  return {
    cards: cards.has(key) ? cards : new Map([...cards, [key, wasNew]]),
    answers: answers + Number(rating !== undefined),
    correct: correct + Number(rating !== undefined && rating > 1),
  };
}

export function roundFigures({ cards, answers, correct }: ReviewRoundStats) {
  const newCards = [...cards.values()].filter((wasNew) => wasNew).length;
  return {
    newCards,
    reviewedCards: cards.size - newCards,
    /** In percent; none before the first answer. */
    accuracy: answers > 0 ? Math.round((correct / answers) * 100) : undefined,
  };
}
