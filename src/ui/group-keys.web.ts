import type { KeyboardEvent } from "react";

const steps = new Map([
  ["ArrowRight", 1],
  ["ArrowDown", 1],
  ["ArrowLeft", -1],
  ["ArrowUp", -1],
]);

/**
 * Arrow keys choose the next item of a group, as browsers do it for their own radio buttons. Where that would be
 * rash they only move on, and Space or Enter chooses.
 */
export const groupKeys = (role: "radio" | "tab", choose = true) => ({
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const step = steps.get(event.key);
    if (!step) return;
    const items = [
      ...event.currentTarget.querySelectorAll<HTMLElement>(`[role="${role}"]:not([aria-disabled="true"])`),
    ];
    const current = items.indexOf(document.activeElement as HTMLElement);
    const next = items[(current + step + items.length) % items.length];
    if (current < 0 || !next) return;
    event.preventDefault();
    next.focus();
    if (choose) next.click();
  },
});

/** The library's pressables answer to Space only as buttons; other controls need it as well. */
export const spaceKey = {
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    if (event.key !== " " || event.target !== event.currentTarget) return;
    event.preventDefault();
    event.currentTarget.click();
  },
};
