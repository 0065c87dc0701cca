/** A browser reports no drag; there it is a turn of the wheel, or a touch that scrolls. */
export const listDragEvents = (report: () => void) => ({ onWheel: report, onResponderGrant: report });
