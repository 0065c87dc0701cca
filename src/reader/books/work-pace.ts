import { throwIfAborted } from "@/platform/signals";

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

/** Work that yields wherever it may be interrupted. */
export type Steps<Result> = Generator<unknown, Result>;

/** Runs it without a pause, for who has no screen to keep alive. */
export function atOnce<Result>(steps: Steps<Result>) {
  let step = steps.next();
  while (!step.done) step = steps.next();
  return step.value;
}

export async function atPace<Result>(steps: Steps<Result>, signal?: AbortSignal, pause = workPace()) {
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
    await pause();
    throwIfAborted(signal);
  }
}
