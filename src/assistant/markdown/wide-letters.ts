import { type MarkedExtension, Tokenizer } from "marked";

const wide = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\u3001-\u303f\uff00-\uffef]`;
const any = String.raw`[^\s*~_]`;
const besideMarks = new RegExp(
  `${wide}(?=[*~])|(?<=[*~])${wide}|${any}(?=[*~]+${wide})|(?<=${wide}[*~]+)${any}`,
  "gu",
);
const opensBeside = new RegExp(`^(?:${wide}[*~]|[^*~][*~]+${wide})`, "u");

/** Nothing stands before a mark that may open, whatever sign comes after it. */
const before = (source: string, previous = "") => (opensBeside.test(previous + source) ? "" : previous);

/**
 * Whether a mark opens or closes, Markdown sees by the spaces and signs around it. Chinese, Japanese and Korean have no
 * spaces there, and `**重点：**harbour` would keep its asterisks: beside these letters and signs, all count as letters.
 */
export const marksBesideWideLetters: MarkedExtension = {
  hooks: { emStrongMask: (text) => text.replace(besideMarks, (character) => "a".repeat(character.length)) },
  tokenizer: {
    emStrong(source, masked, previous) {
      return Tokenizer.prototype.emStrong.call(this, source, masked, before(source, previous));
    },
    del(source, masked, previous) {
      return Tokenizer.prototype.del.call(this, source, masked, before(source, previous));
    },
  },
};
