/** One key for every way of writing the same word, so that texts from books, subtitles and keyboards meet. */
export function normalizeCorpusKey(text: string) {
  return (
    text
      // A non-breaking hyphen is an ordinary one to the reader; compatibility forms would make it another character.
      .replaceAll("\u2011", "-")
      .normalize("NFKC")
      .replace(/[ˈˌ·]/g, "")
      .replace(/[‘’]/g, "'")
      .replaceAll("–", "-")
      .toLowerCase()
      .replaceAll("ß", "ss")
      .replaceAll("ς", "σ")
      .trim()
      .replace(/\s+/g, " ")
  );
}

/** Signs may belong to a word: "-ness" (but not those of a subtitle's "-Yes."), "un-", "C#", "a.m." */
const wordWithin = /(?:-(?=\p{Ll}))?[^\p{P}\s](?:.*[^\p{P}\s])?(?:[-#]|(?<=\.\p{L}+)\.)?/u;

/** Without the signs around it that a copied word brings along. Signs alone are looked up as they are. */
export const copiedWord = (text: string) => wordWithin.exec(text)?.[0] ?? text;

const upToNineWords = /^[0-9\p{Script=Latin}]+(?:[ '-][0-9\p{Script=Latin}]+){0,8}$/u;

/** Whether the AI dictionary may be asked: a word or short phrase in Latin letters, not a sentence or a number. */
export function isAiDictionaryQuery(text: string) {
  const key = normalizeCorpusKey(text);
  return key.length <= 120 && /\p{Script=Latin}/u.test(key) && upToNineWords.test(key);
}
