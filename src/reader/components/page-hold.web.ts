import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";

/** A browser reports no drag; there it is the wheel, a touch that scrolls, or the focus on its way through the text. */
export const pageHoldEvents = (report: () => void) => ({
  onWheel: report,
  onResponderGrant: report,
  onFocus: report,
});

const steps: Record<string, number> = { ArrowLeft: -1, PageUp: -1, ArrowRight: 1, PageDown: 1 };

/** The arrow keys turn the pages, except where they move something else. */
export function usePageKeys(turn: (pages: number) => void) {
  const focused = useIsFocused();
  const press = useEffectEvent((event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step || event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey) return;
    const { target } = event;
    if (target instanceof Element && target.closest("input, textarea, [role=dialog], [role=radiogroup]"))
      return;
    event.preventDefault();
    turn(step);
  });
  useEffect(() => {
    if (!focused) return;
    const listen = (event: KeyboardEvent) => press(event);
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, [focused]);
}
