const separator = "\0";

/**
 * Puts values into copy: `fillCopy("收藏 {word}", { word })`. Hand the result to any widget that localizes, or to the
 * copy accessor. Both travel as one string, since widgets take their copy as strings, and meet only after the
 * translation: a value is shown as it is, whatever it holds.
 */
export const fillCopy = (copy: string, values: Readonly<Record<string, string | number>>) =>
  [copy, ...Object.entries(values).flat()]
    .map((part) => String(part).replaceAll(separator, ""))
    .join(separator);

export const isFilledCopy = (copy: string) => copy.includes(separator);

/** Translates the copy around the values. A form that depends on a value is written "{count:word|words}". */
export function localizeFilledCopy(filled: string, localize: (copy: string) => string) {
  const [copy = "", ...parts] = filled.split(separator);
  const values = new Map(parts.flatMap((part, at) => (at % 2 === 0 ? [[part, parts[at + 1] ?? ""]] : [])));
  return localize(copy).replace(/\{(\w+)(?::([^|{}]*)\|([^{}]*))?\}/g, (whole, name, one, other) => {
    const value = values.get(name);
    if (value === undefined) return whole;
    return one === undefined ? value : value === "1" ? one : other;
  });
}
