/** At most so many code units, and no character cut in two: half a character is no valid text for a server. */
export const cutText = (text: string, length: number) =>
  text.length > length ? text.slice(0, length).replace(/[\uD800-\uDBFF]$/, "") : text;
