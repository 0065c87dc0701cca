/** One key for a word or phrase, however it is written: case, spacing and the form of an apostrophe tell no two apart. */
export const normalizePhraseKey = (text: string) =>
  text.trim().toLowerCase().replaceAll("’", "'").replace(/\s+/g, " ");

export const sameWord = (a: string, b: string) => normalizePhraseKey(a) === normalizePhraseKey(b);
