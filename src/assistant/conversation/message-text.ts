import type { ZavMessage } from "../records/messages";

/** What a message says in words: this is copied, saved, read aloud and selected from. */
export const messageText = ({ parts }: Pick<ZavMessage, "parts">) =>
  parts.flatMap((part) => (part.type === "text" ? [part.text] : [])).join("\n\n");

/** The text as it reads on screen: a learner who keeps a sentence wants its words, not the marks of Markdown. */
export const withoutMarks = (markdown: string) =>
  markdown
    .replace(/^[ \t]*(?:`{3,}|~{3,})[^`\n]*(?:\n|$)/gm, "")
    .replace(/^[ \t]*(?:(?:#{1,6}|[-*+]|>)[ \t]+)+/gm, "")
    .replace(/!?\[([^\]\n]*)\]\([^)\n]*\)/g, "$1")
    .replace(/(\*\*|~~|`)(?=\S)(.+?)\1/g, "$2")
    .replace(/(?<![\w*])\*(?=\S)([^*\n]+)\*(?![\w*])/g, "$1");
