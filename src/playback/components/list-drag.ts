/** What tells that the learner moves a list by hand. */
export const listDragEvents = (report: () => void) => ({ onScrollBeginDrag: report });
