/** In a browser a view is its element. */
export function focusControl(control: unknown) {
  if (control instanceof HTMLElement) control.focus({ preventScroll: true });
}
