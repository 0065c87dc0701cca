import { type RefObject, useEffect, useEffectEvent } from "react";
import { focusControl } from "./focus-control.web";

const focusable = 'a[href], button, input, textarea, select, [tabindex="0"]';

/** Escape closes the sheet; the focus moves into it, stays there while it is open, and returns afterwards. */
export function useSheetRequests(sheet: RefObject<unknown>, close: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent, element: HTMLElement) => {
    if (event.key === "Escape") close();
    if (event.key !== "Tab") return;
    const controls = [...element.querySelectorAll<HTMLElement>(focusable)].filter(
      (control) => control.offsetParent && control.ariaDisabled !== "true",
    );
    const leaving = event.shiftKey ? controls[0] : controls.at(-1);
    if (document.activeElement !== leaving && document.activeElement !== element) return;
    event.preventDefault();
    (event.shiftKey ? controls.at(-1) : controls[0])?.focus();
  });

  useEffect(() => {
    const element = sheet.current;
    if (!(element instanceof HTMLElement)) return;
    const before = document.activeElement;
    const listen = (event: KeyboardEvent) => onKeyDown(event, element);
    element.addEventListener("keydown", listen);
    focusControl(element);
    return () => {
      element.removeEventListener("keydown", listen);
      focusControl(before);
    };
  }, [sheet]);
}
