import { cutText } from "@/model/cut-text";

/**
 * A title from an outside account, as a question may quote it. Questions are asked in the learner's name, and whoever
 * reads them can send mail: a stranger's title must not look like lines of the learner's own.
 */
export const outsideName = (text: string) => cutText(text.replace(/[\p{Cc}\p{Zl}\p{Zp}]+/gu, " "), 200);
