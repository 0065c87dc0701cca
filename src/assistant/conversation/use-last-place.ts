import { type RefObject, useLayoutEffect, useRef } from "react";

/** Longer than a double press takes. */
const momentMs = 500;

/** On as long as it holds a timer. By the clock, a press could outlast it that a busy phone hears of too late. */
type Moment = RefObject<ReturnType<typeof setTimeout> | undefined>;

function begin(moment: Moment) {
  clearTimeout(moment.current);
  moment.current = setTimeout(() => {
    moment.current = undefined;
  }, momentMs);
}

/** For a button that ends what it has just begun: the second half of a double press must not do so. */
export function useFirstPress() {
  const afterPress: Moment = useRef(undefined);
  return (action: () => void) => {
    if (afterPress.current) return;
    begin(afterPress);
    action();
  };
}

/**
 * Sending, stopping, calling and hanging up take turns in the last place of the composer, and finishing a dictation with
 * beginning one in the place before. The second half of a double press must not reach the next of them.
 * @param busy A reply is written, or the learner speaks.
 */
export function useLastPlace(busy: boolean) {
  const firstPress = useFirstPress();
  const afterEnd: Moment = useRef(undefined);
  // With the drawing, or a press could come between the two.
  useLayoutEffect(() => {
    if (busy) return () => begin(afterEnd);
  }, [busy]);
  const press = (action: () => void) => () => firstPress(action);
  return {
    press,
    /** For what costs: a press that was meant to end something, and came too late, must not begin the next. */
    pressPaid: (action: () => void) => () => {
      if (!afterEnd.current) firstPress(action);
    },
  };
}
