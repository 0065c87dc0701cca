/** In a browser a view is its element. */
export function focusControl(control: unknown) {
  if (!(control instanceof HTMLElement)) return;
  // What only a program can focus is a way in for the keyboard: a ring around it would say nothing.
  if (control.tabIndex < 0) control.style.outline = "none";
  // A sheet still lies below the window when it opens: scrolling to it would shift the page.
  control.focus({ preventScroll: true });
}
