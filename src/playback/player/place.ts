/** Whose place the player is at, and what the learner knows of other devices. Times are in seconds. */
export type Place = {
  /** Something has played here, or the learner has chosen to stay. Until then it is a mere look, and nothing is saved. */
  counts: boolean;
  /** The learner has turned to this place, or is at work on it: the player is not to leave it. */
  isChosen: boolean;
  /** Where another device has got to, while the learner is asked where to go on. */
  elsewhere: number | null;
  /** A link shows its own place, from `start` to `end`. All else is about the learner's, at `home`. */
  visit?: { start: number; end: number; home: number };
};

/** Where an episode opens, or another device has got to. */
export const shownPlace: Place = { counts: false, isChosen: false, elsewhere: null };

/** The question waits until the learner is back from what a link shows. */
export const openQuestion = ({ visit, elsewhere }: Place) => (visit ? null : elsewhere);

/** In seconds. A learner who hears the line again, or what stands around it, is still looking. */
const visitMargin = 30;

export const isAround = ({ start, end }: { start: number; end: number }, seconds: number) =>
  seconds >= start - visitMargin && seconds <= end + visitMargin;
