import type { ReviewAnswer } from "./review-contract";

/** Where a round stands with the card on screen. */
export type ReviewSessionState = {
  /** Counts the rounds. */
  revision: number;
  currentKey: string | null;
  revealed: boolean;
  /** An answer that was sent and is not settled yet. */
  attempt: ReviewAnswer | null;
};

export const initialReviewSession: ReviewSessionState = {
  revision: 0,
  currentKey: null,
  revealed: false,
  attempt: null,
};

export type ReviewSessionAction =
  | { type: "select"; key: string }
  | { type: "reveal" }
  | { type: "answer"; answer: ReviewAnswer }
  /** Ends the current card. */
  | { type: "advance" }
  /** Begins another round. */
  | { type: "restart" };

export function reviewSessionReducer(
  state: ReviewSessionState,
  action: ReviewSessionAction,
): ReviewSessionState {
  switch (action.type) {
    case "select":
      return action.key === state.currentKey ? state : { ...state, currentKey: action.key, revealed: false };
    case "reveal":
      return { ...state, revealed: true };
    case "answer":
      return { ...state, attempt: state.attempt ?? action.answer };
    case "advance":
      return { ...initialReviewSession, revision: state.revision };
    case "restart":
      return { ...initialReviewSession, revision: state.revision + 1 };
  }
}
