import { useEffect, useRef } from "react";

/** Longer than a double press takes. */
const graceMs = 500;

/**
 * Sending, stopping, calling and hanging up take turns in the last place of the composer. The second half of a double
 * press must not reach the next of them, and a press on "stop" that comes too late must not begin a call, which costs.
 */
export function useLastPlace(busy: boolean) {
  const pressedAt = useRef(0);
  const repliedAt = useRef(0);
  useEffect(() => {
    if (!busy) return;
    return () => {
      repliedAt.current = Date.now();
    };
  }, [busy]);
  const press = (action: () => void) => () => {
    if (Date.now() - pressedAt.current < graceMs) return;
    pressedAt.current = Date.now();
    action();
  };
  return {
    press,
    pressCall: (action: () => void) => () => {
      if (Date.now() - repliedAt.current >= graceMs) press(action)();
    },
  };
}
