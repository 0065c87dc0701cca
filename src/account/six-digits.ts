/**
 * What may stand in the field of a code: letters and blanks come with pasted texts. The field has no `maxLength`, which
 * would cut "123 456" before the blank is dropped.
 */
export const sixDigits = (typed: string) => typed.replace(/\D/g, "").slice(0, 6);
