import type { ReactNode } from "react";
import { interfaceLanguageCode } from "@/model/app-language";
import { learningStatusLabels } from "@/model/learning-status";
import { copyTables } from "./copy";
import { mobileCopyPatterns } from "./copy-patterns";
import type { CopyRow } from "./copy-table";
import { isFilledCopy, localizeFilledCopy } from "./fill-copy";

/** Learning statuses that reach the screen as the codes of the data. */
const mobileStatusCodeCopy = new Map([
  ["NEW", learningStatusLabels.new],
  ["REV", "复习中"],
  ["OK", learningStatusLabels.mastered],
]);

/** Failures of imports and of the assistant, which are worded in English wherever they are logged. */
const loggedFailures = new Map([
  [
    "Unsupported local import file type.",
    "不支持导入此类文件。可以导入 MP4、MOV、WEBM、MP3、M4A、WAV、AAC、OGG，以及 Markdown、EPUB、MOBI、AZW3、FB2、FBZ 和 KEPUB。",
  ],
  ["Selected file size is unavailable.", "无法读取文件大小，请重新选择。"],
  ["Reply stopped.", "回答已停止。"],
  ["The reply was interrupted.", "回答中断了。"],
  ["Another reply is still being written.", "上一条回答写完后请重试。"],
  [
    "The reply has not finished saving. Please reload its saved state.",
    "回答还没有保存完，请稍后重新加载对话。",
  ],
  ["Conversation is no longer available.", "对话已不存在。"],
  ["Select an image-capable model and at most four images.", "请选择支持图片的模型，并且最多添加 4 张图片。"],
  ["Conversation is not ready for reference changes.", "现在不能更改引用资料，请稍后再试。"],
  ["A conversation can reference at most four materials.", "一个对话最多引用 4 份资料。"],
  ["Voice connection failed", "语音连接中断，请检查网络后重试。"],
  ["Voice connection closed unexpectedly", "语音连接中断，请检查网络后重试。"],
  ["Voice connection timed out", "语音连接中断，请检查网络后重试。"],
  ["Voice connection is too slow", "网络太慢，语音已结束。请换个网络后重试。"],
  ["Voice session time limit reached", "语音一次最长 30 分钟，可以重新开始。"],
  ["Voice preferences are still loading", "音色设置还在加载，请稍后重试。"],
  ["The voice server needs an update before mobile recording is available", "语音暂时不可用，请先打字提问。"],
  ["Speech request failed", "朗读失败，请重试。"],
  // Told without a code where sound or a reply arrives in pieces.
  ["Not enough available credits.", "积分不足，已有内容仍可免费查看"],
  ["AI generation is paused.", "AI 生成暂时暂停"],
  ["The microphone was disconnected", "麦克风已断开，请重新连接后重试。"],
]);

// Own rows only, because words such as "constructor" are ordinary copy in an app for learning English.
const findRow = (copy: string): CopyRow | undefined =>
  copyTables.find((table) => Object.hasOwn(table(), copy))?.()[copy];

/** Shows Chinese copy in the interface language, or as written where no source knows it. */
export const localizeMobileCopy = (copy: string, language: string, english?: string | null) =>
  localizeFilledCopy(copy, language, (template) => translation(template, language, english));

function translation(copy: string, language: string, english?: string | null): string {
  const failure = loggedFailures.get(copy);
  if (failure) return translation(failure, language);
  const code = interfaceLanguageCode(language);
  if (code === "zh") return mobileStatusCodeCopy.get(copy) ?? copy;
  const key = copy.trim();
  if (!key) return copy;

  // A screen may bring its own English, which the row's must not outdo.
  const column = code === "en" ? undefined : code;
  const row = findRow(key);
  const exact = column && row?.[column];
  if (exact) return exact;
  const englishText = english ?? (row?.en || undefined);
  if (!column && englishText) return englishText;

  for (const pattern of mobileCopyPatterns) {
    const match = pattern.expression.exec(key);
    if (!match) continue;
    const words = pattern[column ?? "en"];
    const template = typeof words === "string" ? words : words(match[1] ?? "");
    // In one pass: captured text may itself look like a placeholder.
    return template.replace(/\{(\d+)\}/g, (_, group) => match[group] ?? "");
  }
  return englishText ?? copy;
}

/** Localizes the children of a text widget. A count and the words around it are one copy. */
export function localizeMobileNode(node: ReactNode, language: string): ReactNode {
  if (typeof node === "string") return localizeMobileCopy(node, language);
  if (!Array.isArray(node)) return node;
  return node.every((part) => (typeof part === "string" ? !isFilledCopy(part) : typeof part === "number"))
    ? localizeMobileCopy(node.join(""), language)
    : node.map((part) => localizeMobileNode(part, language));
}
