/** A whole number as a learner types it. */
export function cardCount(text: string) {
  const digits = text.trim();
  const count = Number(digits);
  return /^[0-9]+$/.test(digits) && Number.isSafeInteger(count) ? count : null;
}
