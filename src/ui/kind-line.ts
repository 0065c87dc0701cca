import { fillCopy } from "@/i18n/fill-copy";

/** What one item is. Tabs and filters have the same words, and translations give those their plural. */
const lines = {
  video: "视频 · {facts}",
  audio: "音频 · {facts}",
  audiobook: "有声书 · {facts}",
  book: "书籍 · {facts}",
  document: "文档 · {facts}",
} as const;

/** The kind of one item with what else is to say of it, as copy. */
export const kindLine = (kind: keyof typeof lines, facts: readonly unknown[]) =>
  fillCopy(lines[kind], { facts: facts.filter(Boolean).join(" · ") });
