import { type RefObject, useEffect, useEffectEvent } from "react";
import { focusControl } from "./focus-control.web";

const focusable = 'a[href], button, input, textarea, select, [tabindex="0"]';

/** The last one is on top. */
const openSheets: HTMLElement[] = [];

/** Escape closes the sheet; the focus moves into it, stays there while it is open, and returns afterwards. */
export function useSheetRequests(sheet: RefObject<unknown>, close: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent, element: HTMLElement) => {
    if (event.key === "Escape") close();
    if (event.key !== "Tab") return;
    const controls = [...element.querySelectorAll<HTMLElement>(focusable)].filter(
      (control) => control.offsetParent && control.ariaDisabled !== "true",
    );
    const leaving = event.shiftKey ? controls[0] : controls.at(-1);
    const { activeElement, body } = document;
    if (activeElement !== leaving && activeElement !== element && activeElement !== body) return;
    event.preventDefault();
    (event.shiftKey ? controls.at(-1) : controls[0])?.focus();
  });

  useEffect(() => {
    const element = sheet.current;
    if (!(element instanceof HTMLElement)) return;
    const before = document.activeElement;
    // A control that goes while it has the focus, such as a button that is done, leaves it to the page.
    const listen = (event: KeyboardEvent) => {
      const { activeElement, body } = document;
      const isOurs = element.contains(activeElement) || activeElement === body;
      if (isOurs && openSheets.at(-1) === element) onKeyDown(event, element);
    };
    openSheets.push(element);
    document.addEventListener("keydown", listen);
    focusControl(element);
    return () => {
      openSheets.splice(openSheets.indexOf(element), 1);
      document.removeEventListener("keydown", listen);
      const { activeElement, body } = document;
      // If the learner has gone on to a field while the sheet sank, the field keeps the keyboard.
      if (activeElement === body || element.contains(activeElement)) focusControl(before);
    };
  }, [sheet]);
}
