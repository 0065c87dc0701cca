import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";

/** Leads the keyboard into the panel, and back to the word with Escape. After a click the text keeps the focus. */
export function usePanelFocus(panel: RefObject<unknown>, close: () => void) {
  const onKeyDown = useEffectEvent(({ key }: KeyboardEvent) => {
    if (key === "Escape") close();
  });

  useEffect(() => {
    const element = panel.current;
    if (!(element instanceof HTMLElement)) return;
    const listen = (event: KeyboardEvent) => onKeyDown(event);
    element.addEventListener("keydown", listen);
    // Only the way in: a ring around the whole panel would say nothing.
    element.style.setProperty("outline", "none");
    const before = document.activeElement;
    const byKeyboard = before instanceof HTMLElement && before.matches(":focus-visible");
    if (byKeyboard) element.focus({ preventScroll: true });
    return () => {
      element.removeEventListener("keydown", listen);
      if (byKeyboard) before.focus({ preventScroll: true });
    };
  }, [panel]);
}

/**
 * A modal window closes when Escape is released. The same key, on its way down, may just have closed the sheet that
 * lay above the card: then the card stays.
 */
export function useCloseRequest(close: () => void) {
  const pressed = useRef(false);
  // Before the card is seen: whoever sees it may press at once.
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
