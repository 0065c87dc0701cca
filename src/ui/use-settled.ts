import { useEffect, useState } from "react";

/** Whether the view has been there for so many milliseconds. */
export function useTimePassed(milliseconds: number) {
  const [passed, setPassed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setPassed(true), milliseconds);
    return () => clearTimeout(timer);
  }, [milliseconds]);
  return passed;
}

/** The longest time between the two presses of a double one. */
const doublePressMs = 300;

/**
 * False for a moment after a view has come up. Where it stands in the place of what was pressed, the second press of a
 * double one lands on it, and was not meant for it.
 */
export const useSettled = () => useTimePassed(doublePressMs);
