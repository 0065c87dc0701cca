/** So long a piece of work may hold up the screen. */
const longestPieceMs = 12;

/** Lets everything else that waits go first. */
export const pauseNow = () => new Promise<void>((resolve) => setTimeout(resolve, 0));

/** Lets long work step aside: `pause` waits for a moment once the work has run for a while, and else does nothing. */
export function workPace() {
  let resumedAt = performance.now();
  return async function pause() {
    if (performance.now() - resumedAt <= longestPieceMs) return;
    await pauseNow();
    resumedAt = performance.now();
  };
}
