/** The one table of breakpoints, content widths and gaps, so that all screens switch at the same widths. */
export const adaptiveLayout = {
  navigationBreakpoint: 600,
  playbackBreakpoint: 840,
  readerBreakpoint: 960,
  navigationWidth: 80,
  pageWidth: 760,
  formWidth: 560,
  widePageWidth: 1200,
  conversationWidth: 840,
  sidebarWidth: 360,
  paneGap: 24,
  gridGap: 16,
  cardMinWidth: 260,
} as const;

/** How many columns of content cards fit into a width. */
export function contentColumnCount(width: number) {
  const { gridGap, cardMinWidth } = adaptiveLayout;
  const fitting = Math.floor((width + gridGap) / (cardMinWidth + gridGap));
  return Math.max(1, Math.min(3, fitting));
}
