/** What tells that the learner takes hold of the pages. */
export const pageHoldEvents = (report: () => void) => ({ onScrollBeginDrag: report });

/** A phone turns its pages by finger alone. */
export const usePageKeys = (_turn: (pages: number) => void) => {};
