/** Joins class texts in order; absent and false parts are left out. */
export const classNames = (...parts: (string | false | null | undefined)[]) =>
  parts.filter(Boolean).join(" ");
