import type { SubtitleCue } from "./subtitles";

type TimedCue = Pick<SubtitleCue, "startMs" | "endMs">;

const endOf = (cue: TimedCue) => cue.endMs ?? Number.POSITIVE_INFINITY;

/** Times are met to the nearest millisecond: a player sent to a cue's start may name a place a hair before it. */
export function cueHoldsTime(cue: TimedCue, time: number) {
  const timeMs = Math.round(time);
  return cue.startMs !== null && cue.startMs <= timeMs && timeMs < endOf(cue);
}

/** The first cue that holds the time, else the last one before it; -1 before the first cue. */
export function subtitleCueIndexAtTime(cues: readonly TimedCue[], time: number) {
  const timeMs = Math.round(time);
  const holding = cues.findIndex((cue) => cueHoldsTime(cue, timeMs));
  if (holding >= 0) return holding;
  const next = cues.findIndex((cue) => cue.startMs === null || cue.startMs > timeMs);
  return (next < 0 ? cues.length : next) - 1;
}

/** The same look-up, prepared once for many times. */
export function indexSubtitleCues(cues: readonly TimedCue[]): (time: number) => number {
  const starts: number[] = [];
  const latestEnds: number[] = [];
  for (const cue of cues) {
    const previousStart = starts.at(-1) ?? Number.NEGATIVE_INFINITY;
    if (cue.startMs === null || cue.startMs < previousStart) {
      return (time) => subtitleCueIndexAtTime(cues, time);
    }
    starts.push(cue.startMs);
    latestEnds.push(Math.max(latestEnds.at(-1) ?? Number.NEGATIVE_INFINITY, endOf(cue)));
  }
  return (time) => {
    const timeMs = Math.round(time);
    // The running maximum passes the time exactly at the first cue that has not ended yet.
    const firstOpen = countUpTo(latestEnds, timeMs);
    const start = starts[firstOpen];
    return start !== undefined && start <= timeMs ? firstOpen : countUpTo(starts, timeMs) - 1;
  };
}

/** How many of the ascending values are not above the limit. */
function countUpTo(values: readonly number[], limit: number) {
  let low = 0;
  let high = values.length;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if ((values[middle] as number) <= limit) low = middle + 1;
    else high = middle;
  }
  return low;
}
