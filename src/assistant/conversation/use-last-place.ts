import { useEffect, useRef } from "react";

/** Longer than a double press takes. */
const graceMs = 500;

/**
 * Sending, stopping, calling and hanging up take turns in the last place of the composer, and finishing a dictation with
 * beginning one in the place before. The second half of a double press must not reach the next of them.
 * @param busy A reply is written, or the learner speaks.
 */
export function useLastPlace(busy: boolean) {
  const pressedAt = useRef(0);
  const endedAt = useRef(0);
  useEffect(() => {
    if (!busy) return;
    return () => {
      endedAt.current = Date.now();
    };
  }, [busy]);
  const press = (action: () => void) => () => {
    if (Date.now() - pressedAt.current < graceMs) return;
    pressedAt.current = Date.now();
    action();
  };
  return {
    press,
    /** For what costs: a press that was meant to end something, and came too late, must not begin the next. */
    pressPaid: (action: () => void) => () => {
      if (Date.now() - endedAt.current >= graceMs) press(action)();
    },
  };
}
