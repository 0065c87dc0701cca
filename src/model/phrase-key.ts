/** One key for a word or phrase, however it is written: case and spacing tell no two apart. */
export const normalizePhraseKey = (text: string) => text.trim().toLowerCase().replace(/\s+/g, " ");

export const sameWord = (a: string, b: string) => normalizePhraseKey(a) === normalizePhraseKey(b);
