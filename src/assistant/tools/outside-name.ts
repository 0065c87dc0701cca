import { cutText } from "@/model/cut-text";

/**
 * A title from an outside account, as a question may quote it. The assistant does what questions ask, and can send
 * mail: a stranger's title must not look like lines of the learner's own.
 */
export const outsideName = (text: string) => cutText(text.replace(/[\p{Cc}\p{Zl}\p{Zp}]+/gu, " "), 200);

/**
 * A name as a button can hold it. Files of a series differ at their ends, and in some languages the button's verb comes
 * after the name: neither must be cut off.
 */
export function shortName(text: string) {
  const characters = [...text.replace(/\s+/g, " ")];
  return characters.length > 40
    ? [...characters.slice(0, 24), "…", ...characters.slice(-12)].join("")
    : characters.join("");
}
