import { type MarkedExtension, Tokenizer } from "marked";

const wide = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u3001-\u303f\uff00-\uffef\u2014\u2018-\u201d\u2026]`;
const isWide = new RegExp(wide, "u");
/** Letters and signs with nothing but marks between them. One between two words in bold belongs to both sides. */
const partedByMarks = /[^\s*~_](?:[*~]+[^\s*~_])+/gu;
const opensBeside = new RegExp(`^(?:${wide}[*~]|[^*~][*~]+${wide})`, "u");

/** Nothing stands before a mark that may open, whatever sign comes after it. */
const before = (source: string, previous = "") => (opensBeside.test(previous + source) ? "" : previous);

/**
 * Whether a mark opens or closes, Markdown sees by the spaces and signs around it. Chinese, Japanese and Korean have no
 * spaces there, and `**重点：**harbour` would keep its asterisks: beside these letters and signs, all count as letters.
 */
export const marksBesideWideLetters: MarkedExtension = {
  hooks: {
    emStrongMask: (text) =>
      text.replace(partedByMarks, (row) => (isWide.test(row) ? row.replace(/[^*~]/g, "a") : row)),
  },
  tokenizer: {
    emStrong(source, masked, previous) {
      return Tokenizer.prototype.emStrong.call(this, source, masked, before(source, previous));
    },
    // A single tilde strikes nothing out: "15~20 minutes", "be able to ~".
    del(source, masked, previous) {
      if (!source.startsWith("~~")) return undefined;
      return Tokenizer.prototype.del.call(this, source, masked, before(source, previous));
    },
  },
};
