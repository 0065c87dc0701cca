import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import type { StudyCardKeys } from "./study-card-keys";

/** Space shows the answer, 1 to 4 press the rating buttons in their order. Buttons and fields keep their own keys. */
export function useStudyCardKeys({ content, onReveal, onRate }: StudyCardKeys) {
  const focused = useIsFocused();
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.repeat || event.ctrlKey || event.metaKey || event.altKey) return;
    const { target } = event;
    if (
      !(target instanceof Element) ||
      target.closest("input, textarea, select, [role=dialog], [role=alertdialog]")
    )
      return;
    const isRating = /^[1-4]$/.test(event.key);
    if (isRating && onRate) onRate(Number(event.key) - 1);
    else if (event.key === " " && onReveal && !target.closest("button, a, [role=button], [role=link]"))
      onReveal();
    else return;
    event.preventDefault();
  });
  const answered = onRate !== undefined;
  useEffect(() => {
    const view: unknown = content.current;
    if (!answered || !(view instanceof HTMLElement)) return;
    // With the focus on the answer the arrow keys scroll it. It is no control, so it shows no ring.
    view.style.setProperty("outline", "none");
    view.focus({ preventScroll: true });
  }, [answered, content]);
  useEffect(() => {
    if (!focused) return;
    const listen = (event: KeyboardEvent) => press(event);
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, [focused]);
}
