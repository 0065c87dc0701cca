import { useEffect, useState } from "react";

/** The longest time between the two presses of a double one, in milliseconds. */
const doublePress = 300;

/**
 * False for a moment after a view has come up. Where it stands in the place of what was pressed, the second press of a
 * double one lands on it, and was not meant for it.
 */
export function useSettled() {
  const [settled, settle] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => settle(true), doublePress);
    return () => clearTimeout(timer);
  }, []);
  return settled;
}
