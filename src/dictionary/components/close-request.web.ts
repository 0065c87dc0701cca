import { useLayoutEffect, useRef } from "react";

/**
 * A modal window closes when Escape is released. The same key, on its way down, may just have closed the sheet that
 * lay above the card: then the card stays.
 */
export function useCloseRequest(close: () => void) {
  const pressed = useRef(false);
  // Before the card is seen: a learner who sees it may press at once.
  useLayoutEffect(() => {
    const listen = ({ key }: KeyboardEvent) => {
      if (key === "Escape") pressed.current = true;
    };
    document.addEventListener("keydown", listen, true);
    return () => document.removeEventListener("keydown", listen, true);
  }, []);
  return () => {
    if (pressed.current) close();
  };
}
