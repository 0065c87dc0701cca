import { type RefObject, useEffect, useEffectEvent } from "react";

/** Leads the keyboard into the panel, and back to the text with Escape. After a click the text keeps the focus. */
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
