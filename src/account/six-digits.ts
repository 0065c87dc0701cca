/** What may stand in the field of a code: letters and blanks come with pasted texts. */
export const sixDigits = (typed: string) => typed.replace(/\D/g, "").slice(0, 6);
