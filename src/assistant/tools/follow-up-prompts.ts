/*
 * Builds the questions that card buttons send for the learner, each kept as a pair of a Chinese
 * and an English wording. A component calls the hook while it renders and keeps the function it
 * returns. A press then names a prompt and hands over the values for its placeholders, so no hook
 * runs inside a press handler.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";

/** What the buttons of cards ask for in the learner's name. Zav is spoken to in Chinese or English. */
const followUpPrompts = {
  readNotionPage: ["请读取 Notion 页面 {title}。", "Read the Notion page {title}."],
  refreshNotionPages: ["刷新 Notion 搜索结果。", "Refresh Notion search results."],
  moreNotionPages: ["继续搜索 Notion 页面。", "Continue searching Notion pages."],
  moreOfNotionPage: ["继续读取 Notion 页面。", "Continue reading this Notion page."],
  childrenOfNotionBlock: ["读取该块的子内容。", "Read this block's children."],
  readItem: [
    "请读取 {kind}：{title}，账号 {accountId}，ID {id}。",
    "Read {title}, account {accountId}, ID {id}.",
  ],
  callTool: ["请调用 {tool}，参数 {json}。", "Call {tool} with {json}."],
  continueTool: ["请继续调用 {tool}，参数 {json}。", "Continue {tool} with {json}."],
  browseDrive: [
    "请浏览百度网盘目录 {dir}，账号 {accountId}，第 {page} 页。",
    "Browse Baidu directory {dir}, account {accountId}, page {page}.",
  ],
  searchDrive: [
    "继续百度网盘搜索 {query}，目录 {dir}，账号 {accountId}，第 {page} 页。",
    "Continue Baidu search {query}, directory {dir}, account {accountId}, page {page}.",
  ],
} satisfies Record<string, [chinese: string, english: string]>;

export function useFollowUpText() {
  const copy = useZavCopy();
  return (prompt: keyof typeof followUpPrompts, values: Readonly<Record<string, string>> = {}) => {
    const [chinese, english] = followUpPrompts[prompt];
    // The values go into the Chinese wording before `copy` is called; the English one is passed
    // with its placeholders as they stand.
    return copy(fillCopy(chinese, values), english);
  };
}
