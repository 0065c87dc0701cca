const twoDigits = (value: number) => String(value).padStart(2, "0");

/** A position or duration as m:ss, from one hour on as h:mm:ss. */
export function formatPlaybackTime(seconds: number) {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  const hours = Math.floor(whole / 3600);
  const minutes = Math.floor((whole % 3600) / 60);
  const rest = twoDigits(whole % 60);
  return hours > 0 ? `${hours}:${twoDigits(minutes)}:${rest}` : `${minutes}:${rest}`;
}

/**
 * Whether the player has moved. While it is paused its time wavers: taken for a new place, that would replace the one
 * that another device has got to, and bring what was used before to the top of the lists.
 */
export const hasMoved = (seconds: number, from: number) => Math.abs(seconds - from) >= 0.1;

const isKnownDuration = (duration: number) => Number.isFinite(duration) && duration > 0;

/** Keeps a position in seconds inside the media; without a known duration only the start is a bound. */
export function clampPlaybackPosition(position: number, duration: number) {
  if (!Number.isFinite(position)) return 0;
  const end = isKnownDuration(duration) ? duration : Number.POSITIVE_INFINITY;
  return Math.min(Math.max(0, position), end);
}

/** A slider needs a maximum above 0. Before the duration is known it stands empty, since nobody knows how full it is. */
export function playbackSliderRange(position: number, duration: number) {
  if (!isKnownDuration(duration)) return { maximum: 1, value: 0 };
  return { maximum: duration, value: clampPlaybackPosition(position, duration) };
}
