/** The measures of the two charts on memory, in points. */
export const dueChart = { slot: 38, bar: 26, height: 160, base: 140, reach: 120, minWidth: 280 };

type DueFigures = { due: readonly { count: number }[]; dailyReviewCards: number };

/** The goal is drawn while it is near the bars; a far one would flatten them all. */
export function dueScale({ due, dailyReviewCards }: DueFigures) {
  const most = Math.max(1, ...due.map(({ count }) => count));
  const showGoal = dailyReviewCards > 0 && dailyReviewCards <= 1.2 * most;
  return { showGoal, top: showGoal ? Math.max(most, dailyReviewCards) : most };
}

export const retentionChart = { width: 300, height: 130, left: 10, span: 280 };
export const retentionY = (rate: number) => 110 - rate * 90;

type Dot = { x: number; y: number };

/** Each week with a rate has a dot, joined to the one before it where that week has a rate too. */
export function retentionPoints(weeks: readonly { rate: number | null }[]) {
  const { left, span } = retentionChart;
  const dots = weeks.map(({ rate }, index): Dot | null =>
    rate === null ? null : { x: left + (index / Math.max(1, weeks.length - 1)) * span, y: retentionY(rate) },
  );
  const lines = dots.flatMap((dot, index) => {
    const before = dots[index - 1];
    return dot && before ? [{ from: before, to: dot }] : [];
  });
  return { dots: dots.filter((dot) => dot !== null), lines };
}
