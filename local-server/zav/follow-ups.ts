import type { Inquiry } from "./inquiry";
import { ZavProblem } from "./problem";
import { isServiceTool, type ServiceTool } from "./tools";
import { serviceTools } from "./tools-services";

type Call = [name: ServiceTool, input: object];

function parsed(json: string | undefined): object {
  try {
    return Object(JSON.parse(json ?? ""));
  } catch {
    throw new ZavProblem("我没看懂这些参数。", "I could not read these parameters.");
  }
}

/** Cards name the account in every call. A model leaves out what a tool does not ask for. */
function knownInput(name: ServiceTool, input: object) {
  const { shape } = serviceTools[name].input;
  return Object.fromEntries(Object.entries(input).filter(([field]) => Object.hasOwn(shape, field)));
}

/** Reads go by the account: the English sentence does not name the service. */
const readings: [account: RegExp, (accountId: string, id: string) => Call][] = [
  [/^onenote/, (accountId, pageId) => ["readOneNotePage", { accountId, pageId }]],
  [/^gmail/, (accountId, messageId) => ["readGmail", { accountId, messageId }]],
  [/^google_drive/, (accountId, fileId) => ["readGoogleDrive", { accountId, fileId }]],
];

/** The sentences that buttons on cards write into a question, in both their languages. */
const sentences: [RegExp, (...words: string[]) => Call | undefined][] = [
  [
    /^(?:请(?:继续)?调用|Call|Continue) (\w+)(?:，参数| with) (\{.*\})[。.]$/s,
    (name = "", json) => (isServiceTool(name) ? [name, knownInput(name, parsed(json))] : undefined),
  ],
  [
    /^(?:请读取|Read) .*(?:，账号|, account) (\S+?)(?:，ID|, ID) (\S+?)[。.]$/s,
    (account = "", id = "") => readings.find(([pattern]) => pattern.test(account))?.[1](account, id),
  ],
  [
    /^(?:请浏览百度网盘目录|Browse Baidu directory) (.+)(?:，账号|, account) .+(?:，第|, page) (\d+)/s,
    (dir, page) => ["listBaiduNetdiskFiles", { dir, page: Number(page) }],
  ],
  [
    /^(?:继续百度网盘搜索|Continue Baidu search) (.+)(?:，目录|, directory) (.+)(?:，账号|, account) .+(?:，第|, page) (\d+)/s,
    (query, dir, page) => ["searchBaiduNetdiskFiles", { query, dir, page: Number(page) }],
  ],
];

/** A button on a Notion card names the card; the call goes on from what that card shows. */
function notionCall({ asked: { notionAction }, context }: Inquiry): Call | undefined {
  if (!notionAction) return undefined;
  const { messageId, toolCallId, action, targetId } = notionAction;
  const message = context.conversation.messages.find(({ id }) => id === messageId);
  const card = message?.parts.find((part) => part.toolCallId === toolCallId);
  if (!card) throw new ZavProblem("找不到那张卡片了。", "That card is gone.");
  const output = Object(card.output) as { nextCursor?: string; page?: { id: string } };
  const isSearch = card.type === "tool-searchNotionPages";
  if (action === "read") return ["readNotionPage", { pageId: targetId }];
  if (action === "children") return ["readNotionPage", { pageId: output.page?.id, blockId: targetId }];
  const cursor = action === "more" && output.nextCursor ? { cursor: output.nextCursor } : {};
  return [isSearch ? "searchNotionPages" : "readNotionPage", { ...Object(card.input), ...cursor }];
}

/** The call that a button on a card asks for, if the question is one. */
export function followUp(inquiry: Inquiry): Call | undefined {
  const notion = notionCall(inquiry);
  if (notion) return notion;
  for (const [pattern, callOf] of sentences) {
    const words = pattern.exec(inquiry.question);
    if (words) return callOf(...words.slice(1));
  }
  return undefined;
}
