/** A look at the place that a link names. */
export type Visit = {
  /** The learner's own place, in seconds. */
  home: number;
  /** What the link names. */
  start: number;
  end: number;
  /** Where another device has got to, to be told when the learner is back. */
  elsewhere: number | null;
};

/** In seconds. A learner who hears the line again, or what stands around it, is still looking. */
const visitMargin = 30;

export const isAround = ({ start, end }: Visit, seconds: number) =>
  seconds >= start - visitMargin && seconds <= end + visitMargin;
