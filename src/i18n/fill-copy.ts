import { numberText, percentText } from "./format";

const separator = "\0";
/** Stands before the name of a value that is a number. */
const numeric = "#";

/**
 * Puts values into copy: `fillCopy("收藏 {word}", { word })`. Hand the result to any widget that localizes, or to the
 * copy accessor. Both travel as one string, since widgets take their copy as strings, and meet only after the
 * translation: a text is shown as it is, whatever it holds, and a number as readers of the language write it. One that
 * is named `percent` brings its sign along.
 */
export const fillCopy = (copy: string, values: Readonly<Record<string, string | number>>) =>
  [
    copy,
    ...Object.entries(values).flatMap(([name, value]) => [
      typeof value === "number" ? numeric + name : name,
      value,
    ]),
  ]
    .map((part) => String(part).replaceAll(separator, ""))
    .join(separator);

/**
 * Words that the app did not write, such as a server's or a library's. Where they are English, learners of another
 * language read a translation if there is one, else `otherwise`. Both travel as one string, as values do.
 */
export const foreignWords = (words: string, otherwise: string) =>
  !words || /\p{Script=Han}/u.test(words)
    ? words || otherwise
    : ["", words.replaceAll(separator, ""), otherwise].join(separator);

/** A single thing, where Chinese has the same word for a list of them: "Book" beside "Books". */
export const oneOf = (copy: string) => fillCopy(copy, { count: 1 });

/**
 * A word of Chinese that other screens use for something else: "关闭" shuts a window here and turns something off there.
 * Written with the sense in braces, `inSense("关闭{window}")`, it has a row of its own, whose translations keep the braces.
 */
export const inSense = (copy: string) => fillCopy(copy, { [copy.replace(/^.*\{|\}$/g, "")]: "" });

export const isFilledCopy = (copy: string) => copy.includes(separator);

/**
 * Translates the copy around the values. A form that depends on a value is written "{count:word|words}"; copy without
 * that value reads as for many.
 */
export function localizeFilledCopy(
  filled: string,
  language: string,
  localize: (copy: string) => string,
): string {
  const [copy = "", ...parts] = filled.split(separator);
  if (!copy && parts.length > 0) {
    const [words = "", ...otherwise] = parts;
    const known = localizeFilledCopy(words, language, localize);
    return known !== words || language.startsWith("en")
      ? known
      : localizeFilledCopy(otherwise.join(separator), language, localize);
  }
  const values = new Map<string, string>();
  for (let at = 0; at < parts.length; at += 2) {
    const [name = "", value = ""] = parts.slice(at);
    if (name === `${numeric}percent`) values.set("percent", percentText(Number(value) / 100, language));
    else if (name.startsWith(numeric)) values.set(name.slice(1), numberText(Number(value), language));
    else values.set(name, value);
  }
  return localize(copy).replace(/\{(\w+)(?::([^|{}]*)\|([^{}]*))?\}/g, (whole, name, one, other) => {
    const value = values.get(name);
    return one === undefined ? (value ?? whole) : value === "1" ? one : other;
  });
}
