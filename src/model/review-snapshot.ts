/** Whether a queue request carries the cards of a running round. Such a request is too long for an address. */
export const hasReviewSnapshot = (input: unknown) =>
  typeof input === "object" && input !== null && "cards" in input && Array.isArray(input.cards);
